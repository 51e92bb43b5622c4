#pragma once
// Coins fly into balloons, and a ferris wheel lights up. Game and server share the rules in
// rules/theme10052/balloon_fair.h.

#include <string>

#include "rules/theme10052/balloon_fair.h"

namespace Theme10052 {

constexpr const char* kMachine = "10052";
constexpr int kWild = 1001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kWild, BalloonFair::kWheelSymbol};
// Coins of one kind share a look. Those worth as much as MINI or MINOR have their own.
constexpr int kCoins[] = {3000, 4000, 5000, 6000, 7000, 8000}, kMini = 31, kMinor = 32;
constexpr int kMiniTenths = 100, kMinorTenths = 200;
constexpr int kReels = 5;
constexpr float kCoinFlies = 0.45F;  // seconds of a coin's flight into its bar

enum Boards { BaseBoard, FreeBoard };
constexpr int kStrips = 1010, kLines = 1007;  // in free games, plus the game's type, and plus the number of open rows

std::string WordsOn(int coin, std::int64_t bet);  // its value, or what it adds

}  // namespace Theme10052
