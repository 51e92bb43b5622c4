#pragma once
// The features of this machine:
// - Wilds open two doors above the reels, which win free games.
// - Three scatters win free games on a higher board.
// - Wilds can also win a pick game.

#include "slot/machine/coin_symbols.h"

namespace Theme10018 {

constexpr const char* kMachine = "10018";
constexpr int kWild = 1001, kTallWild = 1004, kScatter = 2001, kSunSymbol = 2021, kFirstJackpot = 21;
constexpr int kLastCalledSymbol = 2;  // symbols 0 to 2 turn wild when a sun lands
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, kWild, kScatter, kSunSymbol};
constexpr int kReels = 5, kRows = 3, kFreeRows = 6;

enum Boards { BaseBoard, FreeBoard, WildBoard, kBoards };
constexpr int kFreeStrips = 1021, kSuperStrips = 1031;

// Returns the worth of a prize from a pick or the wheel. `id`:
//  - 21 to 25: a jackpot
//  - 3001 and higher: coins; for example, 3015 pays 1.5 bets
//  - other numbers: coins worth one bet
CoinWorth WorthOf(int id, std::int64_t bet);

}  // namespace Theme10018
