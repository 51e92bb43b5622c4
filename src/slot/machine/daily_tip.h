#pragma once
// Once a day a machine tells whoever comes in what to look for. A tap on that is enough.

#include "slot/machine/machine_view.h"

void ShowDailyTip(MachineView& view, Node& tip, float seconds);
