#pragma once

#include "slot/machine/machine_dialog.h"

namespace Theme10003 {

constexpr int kPlaces = 3;    // counted from 1
Task<> OpenSafes(int place);  // until he has collected what they held

}  // namespace Theme10003
