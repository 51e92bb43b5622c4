#pragma once

#include <cstdint>

// Whether one of a number's switches is on, counted from 0. Beyond its digits none is.
constexpr bool HasBit(std::int64_t bits, std::int64_t index) {
  return index >= 0 && index < 64 && (std::uint64_t(bits) >> index & 1) != 0;
}
