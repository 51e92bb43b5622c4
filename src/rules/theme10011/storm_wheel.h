#pragma once
// The wheel that a table boosts together: each player draws a card that makes some of its fields better, and all are
// paid by where it stops.

#include <array>
#include <random>
#include <span>
#include <vector>

namespace StormWheel {

constexpr int kFields = 10, kCards = 10, kPlayers = 6, kSpins = 3;

struct Effect {
  enum Kind { Adds, Multiplies, SpinsMore, PaysTwo } kind = Adds;  // the last one: the field below a stop pays, too
  int by = 0;
};
Effect EffectOf(int card);

struct Wheel {
  std::array<int, kFields> times = {5, 10, 15, 20, 25, 30, 35, 40, 45, 50};
  std::array<bool, kFields> spinsMore{};
  bool paysTwo = false;

  void Boost(int card, std::span<const int> fields);
  int TimesAt(int stop) const;
  int SpinsAt(int stop) const;  // more of them
};

struct Game {
  std::vector<int> cards;                // of the players, in their order
  std::vector<std::vector<int>> fields;  // that each of them boosts
  std::vector<int> others;               // cards that nobody drew
  std::vector<int> stops;
  int Times() const;  // all that the stops pay
};
Game Draw(std::mt19937_64& chance);

// Who doesn't take his win may let it be multiplied once more, in tenths.
constexpr int kAgain[] = {5, 7, 8, 10, 15, 20, 30, 20, 25, 18, 10, 20};
int DrawAgain(std::mt19937_64& chance);

}  // namespace StormWheel
