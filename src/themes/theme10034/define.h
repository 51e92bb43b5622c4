#pragma once
// Boxes are the bonus symbols. Six boxes start a respin: the boxes burst into coins, and each further coin that lands
// makes all earlier ones pay. In free games, doors close in front of the reels. A ram beside the reels breaks the
// doors, and some reels turn out to be completely wild.

namespace Theme10034 {

constexpr const char* kMachine = "10034";
constexpr int kWild = 1001, kScatter = 2001, kDouble = 2002, kBox = 2999, kCoin = 3000, kFirstJackpot = 21,
              kJackpots = 4;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kWild, kScatter, kDouble, kBox};
constexpr int kReels = 5, kRows = 4;

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10034
