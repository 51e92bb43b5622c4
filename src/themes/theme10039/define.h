#pragma once
// Clovers multiply their payline's win, or win a jackpot. Five bags win a jackpot, and three rainbows win free games.

namespace Theme10039 {

constexpr int kScatter = 2001, kBag = 4000;
constexpr int kSymbols[] = {1,    2,    3,    4,    5,    6,    7,    8,    9,    1001, 1002,     1003,
                            1004, 1005, 1006, 1007, 1008, 3001, 3002, 3003, 3004, 3005, kScatter, kBag};

}  // namespace Theme10039
