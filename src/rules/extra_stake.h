#pragma once

#include "base/numbers.h"

// What a feature adds to a bet. Game and server have to round in the same way: 41 % of 300,000 is 122,999.
inline std::int64_t ExtraStake(std::int64_t bet, int percent) { return BoundedAmount(percent / 100.0 * double(bet)); }
