#pragma once
// Symbols fly into three pots. A full pot starts one of these features:
// - free games
// - a bonus in which a stone walks over a board of coins
// - a bonus in which the player opens tiles to win a jackpot

namespace Theme10054 {

constexpr int kStone = 11, kWild = 1001, kScatter = 2001, kCoin = 3000, kGem = 4000;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kStone, 121, 122, 221, 222, kWild, kScatter};

constexpr float kPauseAfterBell = 3;

enum Pot { Left, Middle, Right };
enum Board { BaseBoard, FreeBoard, StoneBoard };

}  // namespace Theme10054
