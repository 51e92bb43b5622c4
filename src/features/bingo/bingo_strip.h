#pragma once
// The reels below the bingo card: one for each of its columns, one row high.

#include "slot/board/slot_game.h"

namespace BingoStrip {

void AddSymbols();

// Not before the panel has opened, which makes all boards pause that are there.
Ref<SlotGame> Make(Node& place, const Ref<ResLoader>& loader);
// What the server names: numbers and wilds, negative ones once they are used, 0 for any number.
void Show(SlotGame& board, const std::vector<int>& drawn);
Task<> Spin(Ref<SlotGame> board, std::vector<int> drawn);  // ends when the last reel stands

}  // namespace BingoStrip
