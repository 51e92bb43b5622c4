#pragma once
// Coins wake six dragons, which then open a game for a jackpot. Six coins in one spin win respins.

#include "rules/theme10006/dragon_spins.h"

namespace Theme10006 {

constexpr int kWild = 1001, kScatter = 2000, kDragon = DragonSpins::kDragon, kCoin = 3001;
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, kWild, kScatter, kDragon};
// Returns the symbol of a coin in the respins. Coins have a different colour for each dragon. `level`: index of the
// dragon.
constexpr int CoinAt(int level) { return kCoin + 1 + level; }
constexpr int kCoinsForRespins = 6;

enum Board { BaseBoard, FreeBoard, RespinBoard };

void Play(const char* sound);

}  // namespace Theme10006
