#pragma once
// What the player has gained by feeding the frogs. Each bet has its own progress.

#include <cstdint>
#include <vector>

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

struct Fed {
  std::int64_t bet = 0;
  int spins = FrogChoir::kFirstSpins, times = FrogChoir::kFirstTimes, better = 0;
  // Amounts of the four lowest jackpots. 10: the normal amount, 20: twice as much.
  std::vector<int> tenths = std::vector<int>(FrogChoir::kRaisedJackpots, FrogChoir::kFirstTenths);
  std::vector<int> wheel{FrogChoir::kFirstWheel.begin(), FrogChoir::kFirstWheel.end()};
  bool operator==(const Fed&) const = default;

  int LevelOf(FrogChoir::Frog frog) const;
  // Returns the largest raise of a jackpot, in percent.
  int Raise() const;
  bool IsShown() const;  // true if `bet` is still the current bet
  static Fed At(std::int64_t bet);
  static Fed Now();  // returns the progress at the current bet
};

}  // namespace Theme10051
