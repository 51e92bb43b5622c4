#pragma once

#include "api/game_app.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

// Returns an amount as it appears on the screen. The game multiplies all amounts on the screen by a factor from its
// configuration.
inline std::string CoinsOnScreen(std::int64_t coins) {
  return Coins::TransGoldByType(std::to_string(coins), EGoldShowType::Default);
}
