#pragma once

#include "base/numbers.h"

// The coins from an opened piggy bank: the saved ones, and more by the rate: 0.5 adds half of them.
constexpr std::int64_t CoinsOfPig(std::int64_t saved, double rate) {
  const std::int64_t percent = BoundedAmount(rate * 100 + 0.5);
  return saved * (100 + percent) / 100;
}
