#include "gateway/bet_table.h"

#include <algorithm>

namespace BetTable {

// All bets but the lowest are multiples of 30,000, so that gifts become round sums.
std::int64_t Bet(std::size_t place) {
  constexpr std::int64_t kLowest[] = {10'000, 30'000, 60'000, 90'000, 150'000, 210'000, 300'000, 450'000, 600'000},
                         kTimes = 10;
  constexpr std::size_t kAgain = 6;
  return place < std::size(kLowest) ? kLowest[place] : kTimes * Bet(place - kAgain);
}

// The levels that open a new bet. `above`: how many steps the new bet is higher than the player's usual bet (UsualAt).
// If you change this table:
//   - `above` may rise by at most 1 from row to row, so that UsualAt never falls when the player's level rises.
//   - Levels 10, 20, 30 ... must not open a bet. There, the game announces a higher multiplier of rewards.
//   - Check with tools/month that players have coins for about 100 to 350 spins.
struct Step {
  std::int64_t level;
  std::size_t above;
};
constexpr Step kSteps[] = {
    {1, 0},    {1, 0},    {1, 1},    {9, 1},      {13, 2},     {17, 2},     {22, 2},     {28, 3},    {35, 3},
    {44, 4},   {48, 4},   {52, 4},   {56, 4},     {59, 4},     {63, 4},     {67, 4},     {71, 5},    {75, 5},
    {79, 5},   {84, 5},   {89, 6},   {94, 6},     {99, 7},     {105, 7},    {109, 8},    {119, 8},   {127, 9},
    {135, 9},  {143, 9},  {152, 10}, {163, 11},   {178, 12},   {205, 13},   {235, 14},   {285, 15},  {355, 16},
    {455, 17}, {595, 18}, {795, 19}, {1'055, 20}, {1'395, 21}, {1'895, 22}, {2'595, 23}, {3'495, 24}};
std::size_t OpenAt(std::int64_t level) {
  return std::size_t(std::ranges::upper_bound(kSteps, level, {}, &Step::level) - std::begin(kSteps));
}
std::vector<std::int64_t> Lowest(std::size_t count) {
  std::vector<std::int64_t> bets(count);
  for (std::size_t place = 0; place < count; ++place) bets[place] = Bet(place);
  return bets;
}
std::vector<std::int64_t> All() { return Lowest(std::size(kSteps)); }

std::int64_t UsualAt(std::int64_t level) {
  const std::size_t highest = OpenAt(level) - 1;
  return Bet(highest - kSteps[highest].above);
}

}  // namespace BetTable
