#pragma once
// The keepers are a koi, a dragon and a tiger above the reels. Their symbols fly to them, and win a hold-and-spin.
// There, a koi's coin draws a prize, a dragon's coin doubles all coins, and a tiger's coin adds up the worth of all.

namespace Theme10045 {

constexpr const char* kMachine = "10045";
constexpr int kFirstKeeper = 31, kKeepers = 3, kWild = 1001, kCredits = 10, kFullPot = 3;
constexpr float kPreviewTime = 4.5F;  // seconds for the preview of a large win
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 31, 32, 33, kWild};
// One number for each kind of coin: coins of a kind have the same picture.
constexpr int kCoins[] = {100, 10000, 20000, 30000, 40000};

enum Board { BaseBoard, BonusBoard };

}  // namespace Theme10045
