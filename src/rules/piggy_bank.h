#pragma once

#include "base/numbers.h"

// What a pig brings when it is opened: the saved coins and, by a rate of 0.5, half of them on top.
constexpr std::int64_t CoinsOfPig(std::int64_t saved, double rate) {
  const std::int64_t percent = BoundedAmount(rate * 100 + 0.5);
  return saved * (100 + percent) / 100;
}
