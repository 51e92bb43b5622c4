#pragma once
// Three drums, and a golden one. What they have been beaten for pays prizes, opens a pick of jackpots, or fills the
// golden drum: in free games each of those on the reels pays all of that.

namespace Theme10059 {

constexpr int kWild = 1001, kGoldDrum = 34, kCoin = 2000;  // above: so many tenths of the bet
constexpr int kDrumSymbols[] = {31, 32, 33};               // blue, green, red
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 31, 32, 33, kWild};

enum Drum { Blue, Green, Red };
enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10059
