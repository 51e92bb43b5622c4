#pragma once
// The server's days, by which all goes that is there once a day, and its holidays.

#include <cstdint>
#include <ctime>

namespace Calendar {

constexpr std::int64_t kDay = 86'400'000;  // milliseconds, as all times here

// How far its clocks are ahead of UTC, in whole hours, as the game counts them. The stand-in is where its players are:
// their days are its own.
inline std::int64_t Zone(std::int64_t now) {
  const auto seconds = std::time_t(now / 1000);
  std::tm local{};
  return localtime_r(&seconds, &local) ? std::int64_t(local.tm_gmtoff / 3600) * 3'600'000 : 0;
}

// Days count from 1970 on. Who travels may come into the same one twice: what was kept of a day or a season ends with a
// later one, not with any other.
inline std::int64_t DayOf(std::int64_t now) { return (now + Zone(now)) / kDay; }
inline std::int64_t Begin(std::int64_t day) {
  const std::int64_t nearly = day * kDay - Zone(day * kDay);  // clocks may change within these hours
  return day * kDay - Zone(nearly);
}
inline std::int64_t NextDay(std::int64_t now) { return Begin(DayOf(now) + 1); }

// So do weeks, from the first such day on.
enum Weekday { kThursday, kSunday = 3, kMonday };
inline std::int64_t WeekAt(std::int64_t now, Weekday from) { return (DayOf(now) - from) / 7; }
inline std::int64_t BeginOfWeek(std::int64_t week, Weekday from) { return Begin(week * 7 + from); }

// Longer seasons follow each other from 2025 on.
inline std::int64_t StartOfSeason(std::int64_t now, std::int64_t days) {
  constexpr std::int64_t kFirst = 20'089;
  const std::int64_t today = DayOf(now);
  return Begin(today - (today - kFirst) % days);
}
inline std::int64_t EndOfSeason(std::int64_t now, std::int64_t days) {
  return Begin(DayOf(StartOfSeason(now, days)) + days);
}

// Whether a season has followed the one that was kept, by their starts or ends. These move by hours with the zone.
constexpr bool HasFollowed(std::int64_t now, std::int64_t kept) { return now - kept >= kDay; }

// Holidays and events begin by themselves (event_days.h); else only when somebody wishes for one.
inline bool hasHolidays = true;

}  // namespace Calendar
