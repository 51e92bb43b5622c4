#pragma once
// The five reels below the bingo card, one for each of its columns. Each reel shows one symbol.

#include "slot/board/slot_game.h"

namespace BingoStrip {

void AddSymbols();

// Creates the reels. Call this after the panel has opened: the opening of a panel pauses all boards that exist at the
// time.
Ref<SlotGame> Make(Node& place, const Ref<ResLoader>& loader);
// Shows a result without spinning. `drawn` has an entry for each reel:
//   - a number of the card, or 0 for a random number;
//   - a wild (Bingo::kWild or kGoldWild), as a negative number once the player has placed it on the card.
void Show(SlotGame& board, const std::vector<int>& drawn);
Task<> Spin(Ref<SlotGame> board, std::vector<int> drawn);  // ends when the last reel has stopped

}  // namespace BingoStrip
