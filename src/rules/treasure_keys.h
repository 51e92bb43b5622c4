#pragma once
// Rules of the treasure week. On each of seven days, the player can win a key for each of three chests. Only one of a
// chest's seven keys fits.

#include <algorithm>
#include <cstdint>
#include <span>

#include "base/time_units.h"

namespace TreasureKeys {

inline constexpr int kDays = 7, kKinds = 3;

enum Status {
  kNone = -1,  // the player has no key of that day
  kUntried,
  kWrong,
  kRight,
  kSold,      // the key was sold, because the chest was open already
  kRightLost  // this key would have opened the chest, but the player didn't win it
};
enum ChestStatus { kClosed, kOpened, kFailed };

inline int DayAt(std::int64_t now, std::int64_t start) {
  return int(std::clamp<std::int64_t>((now - start) / kDayMillis, 0, kDays - 1));
}

// The state of a chest. `keys` is the status of its key on each day.
enum class Chest { NoKeyLeft = 1, HasKeys, KeyToCome, Opened, OpenedAndSold };
inline Chest StateOf(std::span<const int> keys) {
  const auto has = [keys](int status) { return std::ranges::count(keys, status) > 0; };
  if (has(kRight)) return has(kSold) ? Chest::OpenedAndSold : Chest::Opened;
  if (has(kUntried)) return Chest::HasKeys;
  return !keys.empty() && keys.back() == kNone ? Chest::KeyToCome : Chest::NoKeyLeft;
}

}  // namespace TreasureKeys
