#pragma once
// The server's days, weeks and seasons. They decide when daily rewards and events are available again.

#include <cstdint>
#include <ctime>

namespace Calendar {

constexpr std::int64_t kDay = 86'400'000;  // in milliseconds, like all times in this file

// Returns how far the server's time zone is ahead of UTC. The game only knows zones of whole hours. The gateway uses
// the computer's time zone, so its days begin at the player's midnight.
inline std::int64_t Zone(std::int64_t now) {
  const auto seconds = std::time_t(now / 1000);
  std::tm local{};
  return localtime_r(&seconds, &local) ? std::int64_t(local.tm_gmtoff / 3600) * 3'600'000 : 0;
}

// Days are counted from 1970. If a player travels west, the same day may come a second time. So daily data must be
// reset only if the day is later than the saved one, and not if it is just another one.
inline std::int64_t DayOf(std::int64_t now) { return (now + Zone(now)) / kDay; }
inline std::int64_t Begin(std::int64_t day) {
  const std::int64_t nearly = day * kDay - Zone(day * kDay);  // an hour wrong if summer time begins or ends on this day
  return day * kDay - Zone(nearly);
}
inline std::int64_t NextDay(std::int64_t now) { return Begin(DayOf(now) + 1); }

// Weeks are also counted from 1970. `from`: the weekday on which they begin.
enum Weekday { kThursday, kSunday = 3, kMonday };
inline std::int64_t WeekAt(std::int64_t now, Weekday from) { return (DayOf(now) - from) / 7; }
inline std::int64_t BeginOfWeek(std::int64_t week, Weekday from) { return Begin(week * 7 + from); }

// Seasons follow each other without a pause, the first one from 2025 on. `days`: the length of a season.
inline std::int64_t StartOfSeason(std::int64_t now, std::int64_t days) {
  constexpr std::int64_t kFirst = 20'089;
  const std::int64_t today = DayOf(now);
  return Begin(today - (today - kFirst) % days);
}
inline std::int64_t EndOfSeason(std::int64_t now, std::int64_t days) {
  return Begin(DayOf(StartOfSeason(now, days)) + days);
}

// True if the current season isn't the saved one. `now` and `kept` are the starts of the two seasons, or the ends of
// both. If they differ by less than a day, it is the same season in another time zone.
constexpr bool HasFollowed(std::int64_t now, std::int64_t kept) { return now - kept >= kDay; }

// True: holidays and events begin on their days (event_days.h). False: they only begin by events in next_events.txt.
inline bool hasHolidays = true;

}  // namespace Calendar
