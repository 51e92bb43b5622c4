#pragma once
// Lengths of time in seconds and in milliseconds. The server's times are plain numbers in both units, so a constant's
// name has to tell which one it is.

#include <cstdint>

inline constexpr std::int64_t kMinuteSeconds = 60;
inline constexpr std::int64_t kHourSeconds = 60 * kMinuteSeconds;
inline constexpr std::int64_t kDaySeconds = 24 * kHourSeconds;
inline constexpr std::int64_t kWeekSeconds = 7 * kDaySeconds;

inline constexpr std::int64_t kSecondMillis = 1000;
inline constexpr std::int64_t kMinuteMillis = kMinuteSeconds * kSecondMillis;
inline constexpr std::int64_t kHourMillis = kHourSeconds * kSecondMillis;
inline constexpr std::int64_t kDayMillis = kDaySeconds * kSecondMillis;
inline constexpr std::int64_t kWeekMillis = kWeekSeconds * kSecondMillis;
