#pragma once

#include "slot/machine/machine_dialog.h"

namespace Theme10003 {

constexpr int kPlaces = 3;    // numbered from 1
Task<> OpenSafes(int place);  // ends when the player has collected what was in the safes

}  // namespace Theme10003
