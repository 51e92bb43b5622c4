#pragma once
// Coins fly into balloons, and a ferris wheel lights up. The rules are in rules/theme10052/balloon_fair.h.

#include <string>

#include "rules/theme10052/balloon_fair.h"

class Node;

namespace Theme10052 {

constexpr const char* kMachine = "10052";
constexpr int kWild = 1001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, kWild, BalloonFair::kWheelSymbol};
// The lowest symbol number of each kind of coins. A coin's symbol number also contains its value.
constexpr int kCoins[] = {3000, 4000, 5000, 6000, 7000, 8000};
constexpr int kMiniTenths = 100, kMinorTenths = 200;  // value of MINI and MINOR coins, in tenths of the bet
constexpr int kReels = 5;
constexpr float kCoinFlightTime = 0.45F;  // seconds from the reels into the column's bar

enum Boards { BaseBoard, FreeBoard };
// Where the configuration has the data of the free games:
// - reels: kStrips + type of the free games
// - paylines: kLines + number of open rows
constexpr int kStrips = 1010, kLines = 1007;

std::string WordsOn(int coin, std::int64_t bet);  // a coin's text: its value, or the rows or spins that it adds
void ShowWorth(const Node& on, int coin, std::int64_t bet);

}  // namespace Theme10052
