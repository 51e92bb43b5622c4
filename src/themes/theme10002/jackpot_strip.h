#pragma once

#include "engine/task.h"

namespace Theme10002 {

// Rolls a strip of icons until it stops at jackpot `tier`. `worths`: the worth of each jackpot.
Task<> RollToJackpot(int tier, std::vector<std::int64_t> worths);

}  // namespace Theme10002
