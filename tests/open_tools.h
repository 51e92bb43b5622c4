#pragma once
// Opens the column of buttons beside the reels, unless it is open already.

#include "engine/driver.h"

inline void OpenTools(Driver& game) {
  if (!game.Sees("UIThemeTool/ContentEntry")) game.Tap("UIThemeTool/Arrow");
}
