#pragma once
// The free games that a full book of the world hunt opens. Each next book brings one more of the crew along: the first
// places wilds, the second collects coins, the third raises the wall above the reels, the fourth takes low cards away.

namespace HuntGames {

constexpr int kBooks = 4, kReels = 5, kRows = 6;
constexpr int kWild = 1001;
constexpr int kLowest = 7, kLast = 10;  // the cards that the fourth takes away

constexpr int ClosedRows(int book) { return book < 2 ? 2 : 0; }  // of the rows, on top
constexpr bool HasCoins(int book) { return book > 0; }

}  // namespace HuntGames
