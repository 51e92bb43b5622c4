#pragma once

#include "base/numbers.h"

// The coins that a feature's extra bet adds to a bet. Game and server both use this function, so that they round alike.
inline std::int64_t ExtraStake(std::int64_t bet, int percent) { return BoundedAmount(percent / 100.0 * double(bet)); }
