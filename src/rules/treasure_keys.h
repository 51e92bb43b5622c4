#pragma once
// The treasure week: each day brings a key of each kind, and on the last day one of each kind opens its chest.

#include <algorithm>
#include <cstdint>
#include <span>

namespace TreasureKeys {

inline constexpr int kDays = 7, kKinds = 3;
inline constexpr std::int64_t kDay = 24 * 60 * 60 * std::int64_t(1000);  // milliseconds

enum Status {
  kNone = -1,  // not won: today it still can be
  kUntried,
  kWrong,
  kRight,
  kSold,      // not needed any more, once the chest had opened
  kRightLost  // it would have been the one, but was never won
};
enum ChestStatus { kClosed, kOpened, kFailed };

inline int DayAt(std::int64_t now, std::int64_t start) {
  return int(std::clamp<std::int64_t>((now - start) / kDay, 0, kDays - 1));
}

// How a chest stands by the keys of its kind, a status for each day.
enum class Chest { NoKeyLeft = 1, HasKeys, KeyToCome, Opened, OpenedAndSold };
inline Chest StateOf(std::span<const int> keys) {
  const auto has = [keys](int status) { return std::ranges::count(keys, status) > 0; };
  if (has(kRight)) return has(kSold) ? Chest::OpenedAndSold : Chest::Opened;
  if (has(kUntried)) return Chest::HasKeys;
  return !keys.empty() && keys.back() == kNone ? Chest::KeyToCome : Chest::NoKeyLeft;
}

}  // namespace TreasureKeys
