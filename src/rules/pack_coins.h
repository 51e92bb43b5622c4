#pragma once

#include <cmath>

#include "base/numbers.h"

// The coins of a pack with all bonuses. Game and server both use this function, so that the player gets exactly what
// the pack's card shows. Counts in whole thousandths, because floating-point numbers aren't exact enough.
inline std::int64_t PackCoins(std::int64_t coins, double factor) {
  constexpr std::int64_t kParts = 1000;
  const std::int64_t parts = std::llround(factor * double(kParts));
  return BoundedAdd(BoundedMul(coins / kParts, parts), coins % kParts * parts / kParts);
}
