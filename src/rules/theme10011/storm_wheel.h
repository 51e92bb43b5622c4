#pragma once
// A wheel for all players at a table. Each player draws a card that improves some fields of the wheel.

#include <array>
#include <random>
#include <span>
#include <vector>

namespace StormWheel {

constexpr int kFields = 10, kCards = 10, kPlayers = 6, kSpins = 3;

struct Effect {
  enum Kind { Adds, Multiplies, SpinsMore, PaysTwo } kind = Adds;  // PaysTwo: the field below the winning one pays, too
  int by = 0;
};
Effect EffectOf(int card);

struct Wheel {
  std::array<int, kFields> times = {5, 10, 15, 20, 25, 30, 35, 40, 45, 50};
  std::array<bool, kFields> spinsMore{};
  bool paysTwo = false;

  void Boost(int card, std::span<const int> fields);
  int TimesAt(int stop) const;
  int SpinsAt(int stop) const;  // additional spins that the player gets if the wheel stops here
};

struct Game {
  std::vector<int> cards;                // the players' cards, in the players' order
  std::vector<std::vector<int>> fields;  // for each card: the fields of the wheel that it improves
  std::vector<int> others;               // cards that nobody drew
  std::vector<int> stops;
  int Times() const;  // sum of the multipliers at all stops
};
Game Draw(std::mt19937_64& chance);

// Multipliers, in tenths, for players who risk their win once more.
constexpr int kRiskMultipliers[] = {5, 7, 8, 10, 15, 20, 30, 20, 25, 18, 10, 20};
int DrawAgain(std::mt19937_64& chance);

}  // namespace StormWheel
