#pragma once
// Coins stay where they land, in columns of 4, 4, 6, 6 and 8 cells. The rules are in rules/lock_link.h.

#include "rules/lock_link.h"

namespace Theme10032 {

constexpr LockLink::Coins kCoins{.firstJackpot = 3021};
constexpr int kWild = 1001, kScatter = 2001, kCoin = 3001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, kWild, kScatter, LockLink::kFire};

enum Board { BaseBoard, FreeBoard, LinkBoard };

}  // namespace Theme10032
