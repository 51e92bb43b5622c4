#pragma once
// What the frogs have got at a bet, as the server last said. Without its word they begin.

#include <cstdint>
#include <vector>

#include "rules/theme10051/frog_choir.h"

namespace Theme10051 {

struct Fed {
  std::int64_t bet = 0;
  int spins = FrogChoir::kFirstSpins, times = FrogChoir::kFirstTimes, better = 0;
  std::vector<int> tenths = std::vector<int>(FrogChoir::kRaised, FrogChoir::kFirstTenths);  // of jackpots
  std::vector<int> wheel{FrogChoir::kFirstWheel.begin(), FrogChoir::kFirstWheel.end()};
  bool operator==(const Fed&) const = default;

  int LevelOf(FrogChoir::Frog frog) const;
  int Raise() const;     // of the jackpot that was raised most, in percent
  bool IsShown() const;  // the bar still has its bet
  static Fed At(std::int64_t bet);
  static Fed Now();  // at the bet that the bar shows
};

}  // namespace Theme10051
