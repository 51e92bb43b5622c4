#pragma once

#include "api/game_app.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

// Returns coins as the game writes them: its configuration multiplies them.
inline std::string CoinsOnScreen(std::int64_t coins) {
  return Coins::TransGoldByType(std::to_string(coins), EGoldShowType::Default);
}
