#pragma once
// Gems won by spins. They are locked at first, then open one at a time, which takes a while.

#include <algorithm>
#include <cstdint>

namespace WishGems {

inline constexpr int kLevels = 4, kPlaces = 4;

enum class State { Locked, Opening, Ready };
inline State StateOf(std::int64_t endTime, std::int64_t now) {  // milliseconds
  return endTime == 0 ? State::Locked : now < endTime ? State::Opening : State::Ready;
}

// Returns the price, in diamonds, for opening a gem at once. The price falls by one with each `step` (milliseconds) of
// the time that has passed.
inline int PriceOf(int full, std::int64_t lockTime, std::int64_t step, std::int64_t endTime, std::int64_t now) {
  if (endTime == 0 || step <= 0) return full;
  return int(std::clamp<std::int64_t>(full - (now - endTime + lockTime) / step, 0, full));
}

}  // namespace WishGems
