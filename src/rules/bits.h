#pragma once

#include <cstdint>

// True if the bit with this index is set. The lowest bit has index 0.
constexpr bool HasBit(std::int64_t bits, std::int64_t index) {
  return index >= 0 && index < 64 && (std::uint64_t(bits) >> index & 1) != 0;
}
