#pragma once
// The five reels below the bingo card, one for each of its columns. Each reel shows one symbol.

#include "slot/board/slot_game.h"

namespace BingoStrip {

void AddSymbols();

// Creates the reels. Call this after the panel has opened: the opening of a panel pauses all boards that exist at the
// time.
Ref<SlotGame> Make(Node& place, const Ref<ResLoader>& loader);
// Shows a result without spinning. `drawn` has an entry for each column: a number, or a wild; a negative value is a
// wild that the player has already placed on the card; 0 shows a random number.
void Show(SlotGame& board, const std::vector<int>& drawn);
Task<> Spin(Ref<SlotGame> board, std::vector<int> drawn);  // ends when the last reel has stopped

}  // namespace BingoStrip
