#pragma once
// Three coloured drums pay prizes, or let the player open tiles to win a jackpot. In free games, golden drums on the
// reels pay, too.

namespace Theme10059 {

// a coin's symbol is kCoin + the coin's value in tenths of the bet
constexpr int kWild = 1001, kGoldDrum = 34, kCoin = 2000;
constexpr int kDrumSymbols[] = {31, 32, 33};  // blue, green, red
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 31, 32, 33, kWild};

enum Drum { Blue, Green, Red };
enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10059
