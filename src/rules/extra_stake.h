#pragma once

#include "base/numbers.h"

// What a feature adds to a stake. Both sides drop the same fraction: 41 % of 300,000 are 122,999.
inline std::int64_t ExtraStake(std::int64_t bet, int percent) { return BoundedAmount(percent / 100.0 * double(bet)); }
