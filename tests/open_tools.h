#pragma once
// Opens the column of buttons beside the reels, unless it is open already.

#include "engine/driver.h"

inline void OpenTools(Driver& game, TestLine line = TestLine::current()) {
  const CalledFrom caller(line);
  if (!game.Sees("UIThemeTool/ContentEntry")) game.Tap("UIThemeTool/Arrow");
}
