#pragma once

#include "engine/task.h"

namespace Theme10002 {

Task<> RollToJackpot(int tier);  // until the strip stands on it

}  // namespace Theme10002
