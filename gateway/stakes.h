#pragma once
// What is played for at each level. Bets go on growing with it, and with them what rewards are worth.

#include <cstddef>
#include <cstdint>
#include <vector>

namespace Stakes {

constexpr std::int64_t kFirst = 30'000;  // that machines propose to a beginner: all coins are written as he gets them

std::vector<std::int64_t> Lowest(std::size_t count);  // bets, in their order
std::vector<std::int64_t> All();                      // that any level opens
std::size_t OpenAt(std::int64_t level);               // so many of them are
// What a spin usually costs there. Gifts and experience follow a player's bets no further: were they to, whoever plays
// for more would soon have coins without end. So his luck decides how far above this he can play.
std::int64_t UsualAt(std::int64_t level);

}  // namespace Stakes
