#pragma once
// A red point that is on each day until the player has looked. `key` is where the day is kept for him.

#include "api/kinds.h"

namespace DailyPoint {

void Update(PointID point, std::string_view key);
void SeenByPlayer(PointID point, std::string_view key);

}  // namespace DailyPoint
