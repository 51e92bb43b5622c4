#pragma once
// The bets that each level opens, from which rewards are computed.

#include <cstddef>
#include <cstdint>
#include <vector>

namespace BetTable {

constexpr std::int64_t kFirst = 30'000;  // a beginner's bet; all amounts of coins in the code are written for it

std::vector<std::int64_t> Lowest(std::size_t count);  // returns the `count` lowest bets
std::vector<std::int64_t> All();                      // returns the bets of all levels
std::size_t OpenAt(std::int64_t level);               // returns how many bets a player of that level can choose from
// Returns the usual bet of that level. Gifts and experience grow with a player's bets only up to this one; otherwise
// players with higher bets would soon have endless coins. Above it, only luck decides how high a player can bet.
std::int64_t UsualAt(std::int64_t level);

}  // namespace BetTable
