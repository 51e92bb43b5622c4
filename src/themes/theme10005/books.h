#pragma once

#include "engine/task.h"

namespace Theme10005 {

// The player picks one of two books. The picked book always shows the feature that was won.
Task<> ShowBooks(bool haveFreeGames);

}  // namespace Theme10005
