#pragma once
// Start and end of a season. The journey, its pass and its album share the same seasons.

#include "gateway/features/calendar.h"

namespace QuestSeason {

constexpr std::int64_t kDays = 28;

// All times are Unix times in seconds.
inline std::int64_t StartAt(std::int64_t now) { return Calendar::StartOfSeason(now * 1000, kDays) / 1000; }
inline std::int64_t EndAt(std::int64_t now) { return Calendar::EndOfSeason(now * 1000, kDays) / 1000; }

}  // namespace QuestSeason
