#pragma once

#include "api/game_app.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

// Returns an amount as the game writes it. The game's configuration multiplies all amounts.
inline std::string CoinsOnScreen(std::int64_t coins) {
  return Coins::TransGoldByType(std::to_string(coins), EGoldShowType::Default);
}
