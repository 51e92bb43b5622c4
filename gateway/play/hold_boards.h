#pragma once
// The boards of a hold-and-spin, from the first one to its end: coins stay, and further ones land. The game shows the
// boards one after the other.

#include <optional>

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "rules/hold_spins.h"

struct HoldBoards {
  HoldRules rules;
  std::function<int(Rng&)> coin;  // draws a coin that lands
  std::uint64_t oneIn = 20;       // in each respin, every open cell gets a coin with a chance of one in this number
  // for tests: number of coins that land in each respin; in later respins, none land
  std::optional<std::vector<std::int64_t>> wished;

  std::vector<Grid> Draw(Grid first, Rng& rng) const;
};
