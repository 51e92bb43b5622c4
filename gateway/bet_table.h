#pragma once
// The bets that players can choose from, by level. Rewards are computed from the same bets.

#include <cstddef>
#include <cstdint>
#include <vector>

namespace BetTable {

// The usual bet at level 1. Rewards in the code are meant for this bet, and grow for players with higher bets.
constexpr std::int64_t kFirst = 30'000;

std::vector<std::int64_t> Lowest(std::size_t count);  // returns the `count` lowest bets
std::vector<std::int64_t> All();                      // returns the bets of all levels
std::size_t OpenAt(std::int64_t level);               // returns how many bets a player of that level can choose from
// Returns the usual bet of that level. Bets above this one don't make gifts larger.
std::int64_t UsualAt(std::int64_t level);

}  // namespace BetTable
