#pragma once

#include <bit>
#include <cstdint>
#include <span>

#include "rules/bits.h"

// What the sign-in's numbers mean. They know no screen.
namespace SignRules {

constexpr int kDays = 7;  // of a week, and of the program of new accounts

// Bit 1 stands for the first day. Days are counted from 0 here.
constexpr bool IsSigned(std::int32_t bits, int day) { return HasBit(bits, day + 1); }
// The latest signed day; -1: none.
constexpr int LastDay(std::int32_t bits) {
  const auto days = std::uint32_t(bits) & 0xFE;
  return days == 0 ? -1 : int(std::bit_width(days)) - 2;
}

// How full the bar is: the chests stand at even distances, however many sign-ins are between them.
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
