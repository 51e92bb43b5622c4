#pragma once

#include "engine/task.h"

namespace Theme10005 {

Task<> ShowBooks(bool haveFreeGames);  // the player picks one of two books; either shows what the scatters have won

}  // namespace Theme10005
