#pragma once
// Draws a prize on a tile or the wheel: a picture with words over it.

#include "engine/node.h"

namespace Theme10018 {

void DrawPrize(const Node& open, const std::string& sprite, const std::string& words);
void DrawPrize(const Node& open, int id);  // draws coins, a jackpot, or free games

}  // namespace Theme10018
