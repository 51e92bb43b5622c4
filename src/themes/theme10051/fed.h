#pragma once
// What the frogs have been fed at a bet, from the last reply. If the reply has no entry for the bet, the frogs haven't
// eaten yet.

#include <cstdint>
#include <vector>

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

struct Fed {
  std::int64_t bet = 0;
  int spins = FrogChoir::kFirstSpins, times = FrogChoir::kFirstTimes, better = 0;
  // Values of the lower jackpots, in tenths of their first values.
  std::vector<int> tenths = std::vector<int>(FrogChoir::kRaisedJackpots, FrogChoir::kFirstTenths);
  std::vector<int> wheel{FrogChoir::kFirstWheel.begin(), FrogChoir::kFirstWheel.end()};
  bool operator==(const Fed&) const = default;

  int LevelOf(FrogChoir::Frog frog) const;
  // The gold frog's food raises the lower jackpots. Returns the largest raise in percent, which the frog's sign shows.
  int Raise() const;
  bool IsShown() const;  // true if `bet` is still the current bet
  static Fed At(std::int64_t bet);
  static Fed Now();  // returns the progress at the current bet
};

}  // namespace Theme10051
