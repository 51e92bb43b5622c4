#pragma once
// All boards of a hold-and-spin, one for each respin: coins are sticky, and more of them land.

#include <optional>

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "rules/hold_spins.h"

struct HoldBoards {
  HoldRules rules;
  std::function<int(Rng&)> coin;  // draws a coin that lands
  std::uint64_t oneIn = 20;       // in each respin, one in this many open cells gets a coin
  // for tests: number of coins that land in each respin; in later respins, none land
  std::optional<std::vector<std::int64_t>> wished;

  std::vector<Grid> Draw(Grid first, Rng& rng) const;
};
