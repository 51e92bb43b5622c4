#pragma once
// Boxes, the bonus symbols, hold coins. Six boxes bring a respin in which each coin that lands makes all others pay. In
// free games, doors close in front of the reels. The ram beside the reels breaks the doors, and some reels behind them
// are completely wild.

namespace Theme10034 {

constexpr const char* kMachine = "10034";
constexpr int kWild = 1001, kScatter = 2001, kDouble = 2002, kBox = 2999, kCoin = 3000, kFirstJackpot = 21,
              kJackpots = 4;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kWild, kScatter, kDouble, kBox};
constexpr int kReels = 5, kRows = 4;

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10034
