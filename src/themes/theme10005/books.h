#pragma once

#include "engine/task.h"

namespace Theme10005 {

// The player picks one of two books. The result is decided before: the picked book shows what the scatters have won,
// and the other book shows the other feature.
Task<> ShowBooks(bool haveFreeGames);

}  // namespace Theme10005
