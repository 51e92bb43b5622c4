#pragma once
// The journey, its pass and its album have the same seasons.

#include <cstdint>

namespace QuestSeason {

constexpr std::int64_t kFirst = 1'735'689'600, kLength = 28 * 86'400;  // Unix seconds

constexpr std::int64_t StartAt(std::int64_t now) { return now - (now - kFirst) % kLength; }
constexpr std::int64_t EndAt(std::int64_t now) { return StartAt(now) + kLength; }

}  // namespace QuestSeason
