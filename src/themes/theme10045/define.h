#pragma once
// A koi, a dragon and a tiger sit above the reels. Their symbols win a bonus with special coins.

namespace Theme10045 {

constexpr const char* kMachine = "10045";
constexpr int kFirstKeeper = 31, kKeepers = 3, kWild = 1001, kCredits = 10, kFullPot = 3;
constexpr float kPreviewTime = 4.5F;  // seconds for the preview of a large win
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 31, 32, 33, kWild};
// Symbol numbers of the coins, one for each picture.
constexpr int kCoins[] = {100, 10000, 20000, 30000, 40000};

enum Board { BaseBoard, BonusBoard };

}  // namespace Theme10045
