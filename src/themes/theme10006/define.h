#pragma once
// Coins fly into a meter, and wake six dragons, one after the other. After the sixth, the player turns over tiles until
// three show the same jackpot (the match). Six coins in one spin win respins, in which a dragon merges all coins into
// one. In free games, coins stay until there are six.

#include "rules/theme10006/dragon_spins.h"

namespace Theme10006 {

constexpr int kWild = 1001, kScatter = 2000, kDragon = DragonSpins::kDragon, kCoin = 3001;
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, kWild, kScatter, kDragon};
// the symbol whose picture coins have at this level of the respins
constexpr int CoinAt(int level) { return kCoin + 1 + level; }
constexpr int kCoinsForRespins = 6;

enum Board { BaseBoard, FreeBoard, RespinBoard };

void Play(const char* sound);

}  // namespace Theme10006
