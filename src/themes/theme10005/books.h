#pragma once

#include "engine/task.h"

namespace Theme10005 {

Task<> ShowBooks(bool haveFreeGames);  // the one that he touches holds what the scatters have brought

}  // namespace Theme10005
