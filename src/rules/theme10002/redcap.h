#pragma once
// The way through the woods: 18 steps, of which four are houses with free games of their own. What the steps before a
// house bring makes its games better.

#include <algorithm>
#include <array>

namespace Redcap {

constexpr int kWild = 1001, kFirstJackpotWild = 1002, kLastJackpotWild = 1005, kScatter = 2001;
constexpr bool IsJackpotWild(int symbol) { return symbol >= kFirstJackpotWild && symbol <= kLastJackpotWild; }

constexpr int kSteps = 18;
constexpr std::array kHouses = {3, 7, 12, 18};
constexpr bool IsHouse(int step) { return std::ranges::count(kHouses, step) != 0; }

// What a step can bring for the next house, as the configuration numbers it.
enum Skill { TwoSpins = 1, ThreeSpins, MoreWilds, TwoWilds, ThreeWilds, CopyingWilds, DoubleWilds };
constexpr int kSkills = 7;

// Behind one of five pies lies the step's skill, behind the others so many bets.
constexpr int kPies = 5, kSkillWon = 1;
constexpr std::array kBets = {2, 4, 6, 8};

}  // namespace Redcap
