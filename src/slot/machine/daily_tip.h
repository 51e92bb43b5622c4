#pragma once
// A tip about a machine, which is shown when the player enters the machine, but only once a day. A tap closes it.
// ShowDailyTip returns false if the tip was already shown today.

#include "slot/machine/machine_view.h"

bool ShowDailyTip(MachineView& view, Node& tip, float seconds);
