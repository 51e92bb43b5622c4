#pragma once
// Rules for the free games of the world hunt. A crew of up to four helps the player:
// - the first member places wilds
// - the second collects coins
// - the third opens the rows above the reels
// - the fourth removes the low-paying symbols from the reels

namespace HuntGames {

constexpr int kBooks = 4, kReels = 5, kRows = 6;
constexpr int kWild = 1001;

constexpr int ClosedRows(int book) { return book < 2 ? 2 : 0; }  // number of closed rows at the top of the board
constexpr bool HasCoins(int book) { return book > 0; }

}  // namespace HuntGames
