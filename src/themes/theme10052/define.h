#pragma once
// Coins fly into balloons, a ferris wheel lights up. What rules/theme10052/balloon_fair.h says of them holds here and
// there.

#include <string>

#include "rules/theme10052/balloon_fair.h"

namespace Theme10052 {

constexpr const char* kMachine = "10052";
constexpr int kWild = 1001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kWild, BalloonFair::kWheelSymbol};
// One look for each kind of coin, and for values that are as much as a jackpot.
constexpr int kCoins[] = {3000, 4000, 5000, 6000, 7000, 8000}, kMini = 31, kMinor = 32;
constexpr int kMiniTenths = 100, kMinorTenths = 200;
constexpr int kReels = 5;
constexpr float kCoinFlies = 0.45F;  // into its bar

enum Boards { BaseBoard, FreeBoard };
constexpr int kStrips = 1010, kLines = 1007;  // of free games: and the game's number, and the open rows

std::string WordsOn(int coin, std::int64_t bet);  // what it is worth, or opens, or adds

}  // namespace Theme10052
