#pragma once

#include "base/numbers.h"

// The coins that the player gets from an opened piggy bank: the saved coins and a bonus. `rate` is the bonus as a part
// of the saved coins; 0.5 adds half of them.
constexpr std::int64_t CoinsOfPig(std::int64_t saved, double rate) {
  const std::int64_t percent = BoundedAmount(rate * 100 + 0.5);
  return saved * (100 + percent) / 100;
}
