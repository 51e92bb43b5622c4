#pragma once
// The reels below the bingo card: one for each of its columns, one row high.

#include "slot/board/slot_game.h"

namespace BingoStrip {

void AddSymbols();

// Creates the reels. Call it after the panel has opened, because opening a panel pauses all existing boards.
Ref<SlotGame> Make(Node& place, const Ref<ResLoader>& loader);
// Shows a result. `drawn` has a number or a wild for each column; negative: a used wild; 0: any number.
void Show(SlotGame& board, const std::vector<int>& drawn);
Task<> Spin(Ref<SlotGame> board, std::vector<int> drawn);  // ends when the last reel has stopped

}  // namespace BingoStrip
