#pragma once

#include "slot/machine/machine_dialog.h"

namespace Theme10003 {

constexpr int kPlaces = 3;  // number of places to rob, of which the player chooses one
// Lets the player open the safes of a place, and ends when the win is collected. `place`: from 1 to kPlaces.
Task<> OpenSafes(int place);

}  // namespace Theme10003
