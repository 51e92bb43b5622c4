#pragma once
// The column of tools beside the reels, which may be open already.

#include "engine/driver.h"

inline void OpenTools(Driver& game) {
  if (!game.Sees("UIThemeTool/ContentEntry")) game.Tap("UIThemeTool/Arrow");
}
