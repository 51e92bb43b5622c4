#pragma once
// The server's days, weeks and seasons, which decide when daily rewards and events come again.

#include <cstdint>
#include <ctime>

namespace Calendar {

constexpr std::int64_t kDay = 86'400'000;  // milliseconds, as all times here

// The offset of the server's time zone from UTC, in whole hours, as the game counts it. The gateway uses the zone of
// its computer, so that its days are also the player's.
inline std::int64_t Zone(std::int64_t now) {
  const auto seconds = std::time_t(now / 1000);
  std::tm local{};
  return localtime_r(&seconds, &local) ? std::int64_t(local.tm_gmtoff / 3600) * 3'600'000 : 0;
}

// Days are counted from 1970. A player who travels west may have the same day twice. So data that was saved for a day
// or a season expires only on a later day, and not on any other one.
inline std::int64_t DayOf(std::int64_t now) { return (now + Zone(now)) / kDay; }
inline std::int64_t Begin(std::int64_t day) {
  const std::int64_t nearly = day * kDay - Zone(day * kDay);  // an hour off if summer time begins or ends meanwhile
  return day * kDay - Zone(nearly);
}
inline std::int64_t NextDay(std::int64_t now) { return Begin(DayOf(now) + 1); }

// Weeks are counted from 1970, too, and begin on the weekday `from`.
enum Weekday { kThursday, kSunday = 3, kMonday };
inline std::int64_t WeekAt(std::int64_t now, Weekday from) { return (DayOf(now) - from) / 7; }
inline std::int64_t BeginOfWeek(std::int64_t week, Weekday from) { return Begin(week * 7 + from); }

// Seasons of this many days follow each other from 2025 on.
inline std::int64_t StartOfSeason(std::int64_t now, std::int64_t days) {
  constexpr std::int64_t kFirst = 20'089;
  const std::int64_t today = DayOf(now);
  return Begin(today - (today - kFirst) % days);
}
inline std::int64_t EndOfSeason(std::int64_t now, std::int64_t days) {
  return Begin(DayOf(StartOfSeason(now, days)) + days);
}

// True if a new season has begun since the saved one. Both times are starts of seasons, or both are ends. A difference
// below a day only means that the time zone has changed.
constexpr bool HasFollowed(std::int64_t now, std::int64_t kept) { return now - kept >= kDay; }

// True: holidays and events begin on their days (event_days.h). False: only by events in next_events.txt.
inline bool hasHolidays = true;

}  // namespace Calendar
