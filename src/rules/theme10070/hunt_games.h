#pragma once
// The world hunt is a feature in which players collect cards in four books. A full book wins these free games. A crew
// of four helps in them, one more member for each further book. The first member places wilds, the second collects
// coins, the third opens the rows above the reels, the fourth removes the low cards from the reels.

namespace HuntGames {

constexpr int kBooks = 4, kReels = 5, kRows = 6;
constexpr int kWild = 1001;

constexpr int ClosedRows(int book) { return book < 2 ? 2 : 0; }  // number of closed rows at the top of the board
constexpr bool HasCoins(int book) { return book > 0; }

}  // namespace HuntGames
