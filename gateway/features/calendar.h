#pragma once
// The server's days, by which all goes that is there once a day, and its holidays.

#include <cstdint>

namespace Calendar {

constexpr std::int64_t kZone = 8 * 3'600'000, kDay = 86'400'000;  // where the server is, in milliseconds

constexpr std::int64_t DayOf(std::int64_t now) { return (now + kZone) / kDay; }
constexpr std::int64_t NextDay(std::int64_t now) { return (DayOf(now) + 1) * kDay - kZone; }  // when it begins

// Holidays and events begin by themselves (event_days.h); else only when somebody wishes for one.
inline bool hasHolidays = true;

}  // namespace Calendar
