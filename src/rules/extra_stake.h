#pragma once

#include "base/numbers.h"

// The coins that a feature's extra bet adds to a bet. Game and server must both use this function, to round in the same
// way: 41 % of 300,000 is 122,999 here, not 123,000.
inline std::int64_t ExtraStake(std::int64_t bet, int percent) { return BoundedAmount(percent / 100.0 * double(bet)); }
