#pragma once
// Eggs of three colours fly into three nests. Open nests start a bonus, in which a dinosaur collects coins and gems:
// - the first nest makes the board higher
// - the second allows coins and gems with two prizes
// - the third adds jackpots and spins

namespace Theme10065 {

constexpr int kDinosaur = 11, kScatter = 20, kWild = 1001, kCoin = 5000, kGem = 6000;
constexpr int kEggs[] = {2000, 3000, 4000};
constexpr int JackpotEgg(int egg, int tier) { return 200 + 100 * egg + 21 + tier; }
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kDinosaur, kScatter, kWild};

enum Board { BaseBoard, FreeBoard, LowBoard, HighBoard };

}  // namespace Theme10065
