#pragma once
// What is new each day until the player has looked. `key` is where the day is kept for him.

#include <string_view>

namespace DailyPoint {

bool IsNew(std::string_view key);
void SeenByPlayer(std::string_view key);

}  // namespace DailyPoint
