#pragma once
// Three coloured drums pay prizes, open a pick of jackpots, or fill a golden drum with their prizes. In free games,
// each golden drum on the reels pays all that it was filled with.

namespace Theme10059 {

constexpr int kWild = 1001, kGoldDrum = 34, kCoin = 2000;  // coins: kCoin + tenths of the bet
constexpr int kDrumSymbols[] = {31, 32, 33};               // blue, green, red
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 31, 32, 33, kWild};

enum Drum { Blue, Green, Red };
enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10059
