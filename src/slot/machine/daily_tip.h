#pragma once
// Shows a tip when the player enters a machine, once a day. Returns false if the tip was already shown today.

#include "slot/machine/machine_view.h"

bool ShowDailyTip(MachineView& view, Node& tip, float seconds);
