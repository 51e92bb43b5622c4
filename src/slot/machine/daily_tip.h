#pragma once
// Shows a machine's tip when the player enters, once a day. A tap closes it. Returns false if it was shown today.

#include "slot/machine/machine_view.h"

bool ShowDailyTip(MachineView& view, Node& tip, float seconds);
