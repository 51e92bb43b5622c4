#pragma once
// The server's days, weeks and seasons. They decide when daily rewards and events are available again. All times are in
// milliseconds.

#include <cstdint>
#include <ctime>

#include "base/time_units.h"

namespace Calendar {

// Returns how many milliseconds local time is ahead of UTC, in whole hours. The game ignores half hours, too.
inline std::int64_t Zone(std::int64_t now) {
  const auto seconds = std::time_t(now / 1000);
  std::tm local{};
  return localtime_r(&seconds, &local) ? std::int64_t(local.tm_gmtoff / kHourSeconds) * kHourMillis : 0;
}

// Returns the number of days since 1970. A change of the time zone can repeat a day, so only a later day is a new one.
inline std::int64_t DayOf(std::int64_t now) { return (now + Zone(now)) / kDayMillis; }
inline std::int64_t Begin(std::int64_t day) {
  // may be an hour wrong when the clocks change; the next line corrects this
  const std::int64_t nearly = day * kDayMillis - Zone(day * kDayMillis);
  return day * kDayMillis - Zone(nearly);
}
inline std::int64_t NextDay(std::int64_t now) { return Begin(DayOf(now) + 1); }

// Weekdays on which a week can begin. They are counted from 1 January 1970, a Thursday.
enum Weekday { kThursday, kSunday = 3, kMonday };
inline std::int64_t WeekAt(std::int64_t now, Weekday from) { return (DayOf(now) - from) / 7; }
inline std::int64_t BeginOfWeek(std::int64_t week, Weekday from) { return Begin(week * 7 + from); }

// Returns the start of the season that runs at the time `now`. Each season lasts `days` days.
inline std::int64_t StartOfSeason(std::int64_t now, std::int64_t days) {
  constexpr std::int64_t kFirst = 20'089;
  const std::int64_t today = DayOf(now);
  return Begin(today - (today - kFirst) % days);
}
inline std::int64_t EndOfSeason(std::int64_t now, std::int64_t days) {
  return Begin(DayOf(StartOfSeason(now, days)) + days);
}

// True if a new season has begun since `kept` was saved. Both values are starts of seasons, or both are ends. A
// difference of less than a day only comes from a change of the time zone.
constexpr bool HasFollowed(std::int64_t now, std::int64_t kept) { return now - kept >= kDayMillis; }

// Set this to false if holidays and events should begin only by a line in next_events.txt.
inline bool hasHolidays = true;

}  // namespace Calendar
