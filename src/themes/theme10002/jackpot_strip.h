#pragma once

#include "engine/task.h"

namespace Theme10002 {

// Until the strip stands on it. `worths`: of all of them.
Task<> RollToJackpot(int tier, std::vector<std::int64_t> worths);

}  // namespace Theme10002
