#pragma once
// Six boxes, the bonus symbols, start a respin with coins. In free games, a ram breaks doors in front of wild reels.

namespace Theme10034 {

constexpr const char* kMachine = "10034";
constexpr int kWild = 1001, kScatter = 2001, kDouble = 2002, kBox = 2999, kCoin = 3000, kFirstJackpot = 21,
              kJackpots = 4;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kWild, kScatter, kDouble, kBox};
constexpr int kReels = 5, kRows = 4;

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10034
