#pragma once
// Rules for gems that the player wins by spinning. A gem is locked at first. The player opens one gem at a time, which
// takes a while.

#include <algorithm>
#include <cstdint>

namespace WishGems {

inline constexpr int kLevels = 4, kPlaces = 4;

enum class State { Locked, Opening, Ready };
inline State StateOf(std::int64_t endTime, std::int64_t now) {  // both times are in milliseconds
  return endTime == 0 ? State::Locked : now < endTime ? State::Opening : State::Ready;
}

// The price for opening a gem at once, in diamonds. It begins at `full`, and falls by one every `step` milliseconds.
inline int PriceOf(int full, std::int64_t lockTime, std::int64_t step, std::int64_t endTime, std::int64_t now) {
  if (endTime == 0 || step <= 0 || full <= 0) return full;
  return int(std::clamp<std::int64_t>(full - (now - endTime + lockTime) / step, 0, full));
}

}  // namespace WishGems
