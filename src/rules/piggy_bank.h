#pragma once

#include "base/numbers.h"

// The coins that the player gets from an opened piggy bank. `rate`: the bonus; 0.5 adds half of the saved coins.
constexpr std::int64_t CoinsOfPig(std::int64_t saved, double rate) {
  const std::int64_t percent = BoundedAmount(rate * 100 + 0.5);
  return saved * (100 + percent) / 100;
}
