#pragma once

#include <bit>
#include <cstdint>
#include <span>

#include "rules/bits.h"

// Reads the server's data of sign-ins.
namespace SignRules {

constexpr int kDays = 7;  // number of days in a week, and in the calendar of new accounts

// True if the player has collected a day's reward. `day` counts from 0, but the bits begin at 1 for the first day.
constexpr bool IsSigned(std::int32_t bits, int day) { return HasBit(bits, day + 1); }
// The latest signed day, counted from 0; -1: none.
constexpr int LastDay(std::int32_t bits) {
  const auto days = std::uint32_t(bits) & 0xFE;
  return days == 0 ? -1 : int(std::bit_width(days)) - 2;
}

// Returns how much of the bar with the chests is filled, from 0 to 1. The chests are at equal distances.
constexpr float ReturnRate(std::span<const int> chests, int signIns) {
  float rate = 0, before = 0;
  for (const int chest : chests) {
    const float part = 1 / float(chests.size());
    if (signIns <= chest) return rate + (float(signIns) - before) / (float(chest) - before) * part;
    rate += part;
    before = float(chest);
  }
  return chests.empty() ? 0 : 1;
}

}  // namespace SignRules
