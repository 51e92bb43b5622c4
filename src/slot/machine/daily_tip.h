#pragma once
// Shows a machine's tip when the player enters, once a day. A tap closes it.

#include "slot/machine/machine_view.h"

void ShowDailyTip(MachineView& view, Node& tip, float seconds);
