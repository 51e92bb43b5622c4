#pragma once
// Features:
// - adjacent wilds of a reel join into one tall wild
// - six bonus symbols start a bonus in which they stay on the board
// - in free games, all special symbols turn into the same symbol

namespace Theme10058 {

constexpr const char* kMachine = "10058";
constexpr int kScatter = 30, kSpecial = 31, kWild = 1001, kBonus = 2000, kFirstJackpot = 3001, kJackpots = 4;
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, kScatter, kSpecial, kWild};

enum Board { BaseBoard, FreeBoard, BonusBoard };

}  // namespace Theme10058
