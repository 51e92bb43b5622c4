#pragma once

#include <cstdint>

// True if bit `index` (from 0) is set. False for any index outside of the number.
constexpr bool HasBit(std::int64_t bits, std::int64_t index) {
  return index >= 0 && index < 64 && (std::uint64_t(bits) >> index & 1) != 0;
}
