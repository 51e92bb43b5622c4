#pragma once
// The board game of the dice town: two teams drive round a ring of squares, build on it and draw cards. Each gain
// raises the team's multiplier.

#include <array>
#include <random>
#include <vector>

namespace DiceBoard {

enum Team { Red, Blue };
constexpr int kTeams = 2, kSquares = 28, kLargest = 3;

// What is on a square:
// - 0: an empty plot
// - 1 to 3: a red house, by size
// - 101 to 103: a blue house
// - 11: a card
// - 21: a coin
constexpr int kPlot = 0, kFirstBlue = 101, kCardSquare = 11, kCoinSquare = 21;
using Town = std::vector<int>;
Town FirstTown();
constexpr int LevelOf(int code) {
  return code >= 1 && code <= kLargest ? code : code >= kFirstBlue && code < kFirstBlue + kLargest ? code - 100 : 0;
}
constexpr int OwnerOf(int code) { return LevelOf(code) == 0 ? -1 : code >= kFirstBlue ? Blue : Red; }
constexpr int WorthOf(int code) {  // how much a house of this size adds to the multiplier of the team that owns it
  constexpr int kTimes[] = {0, 20, 50, 100};
  return kTimes[LevelOf(code)];
}
constexpr int HouseOf(int team, int level) { return level + (team == Blue ? 100 : 0); }

// What the cards do:
// - EachGetsOne: both teams get a house of the largest size
// - OwnGrow: all houses of the team that draws the card grow
// - OwnTeamGetsOne: only this team gets a house of the largest size
enum Card { EachGetsOne, OwnGrow, OwnTeamGetsOne, NoCard = -1 };

struct Turn {
  int team = Red;
  std::array<int, 2> dice{};
  int square = 0;  // the square on which the team lands
  int card = NoCard, coin = 0;
  Town after;
};
struct Gain {
  int team = Red, square = 0, times = 0;
  bool operator==(const Gain&) const = default;
};
std::vector<Gain> GainsOf(const Town& before, const Turn& turn);
// Returns whether the team uses its skill in this turn: red builds two sizes at once, or blue takes over a red house.
bool UsesSkill(const Town& before, const Turn& turn);
int LargestHouses(const Town& board, int team);
constexpr int EndGain(int largestHouses) {
  constexpr int kGains[] = {0, 200, 500, 500, 1000};
  return kGains[largestHouses < 4 ? largestHouses : 4];
}

struct Game {
  std::array<int, kTeams> firstRoll{};  // the team with the higher roll starts each round; if both are equal, blue
  std::vector<Turn> turns;
  int Starts() const { return firstRoll[Red] > firstRoll[Blue] ? Red : Blue; }
  int TimesOf(int team) const;
};
Game Draw(int rounds, std::mt19937_64& chance);

}  // namespace DiceBoard
