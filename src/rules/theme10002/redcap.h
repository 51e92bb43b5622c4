#pragma once
// The map of machine 10002, a way through the woods. Four of its 18 steps are houses with their own free games.

#include <algorithm>
#include <array>

namespace Redcap {

constexpr int kWild = 1001, kFirstJackpotWild = 1002, kLastJackpotWild = 1005, kScatter = 2001;
constexpr bool IsJackpotWild(int symbol) { return symbol >= kFirstJackpotWild && symbol <= kLastJackpotWild; }

constexpr int kSteps = 18;
constexpr std::array kHouses = {3, 7, 12, 18};
constexpr bool IsHouse(int step) { return std::ranges::count(kHouses, step) != 0; }

// The skills, by their numbers in the configuration. Each improves the free games of the next house on the map.
enum Skill { TwoSpins = 1, ThreeSpins, MoreWilds, TwoWilds, ThreeWilds, CopyingWilds, DoubleWilds };
constexpr int kSkills = 7;

// The player picks one of five pies. One pie contains a skill. The other pies contain coins: 2 to 8 bets.
constexpr int kPies = 5, kSkillWon = 1;
constexpr std::array kBets = {2, 4, 6, 8};

}  // namespace Redcap
