#pragma once
// The boards of a hold-and-spin, from the first one to its end. The game shows them one after the other.

#include <optional>

#include "gateway/play/chance.h"
#include "gateway/play/slot_machine.h"
#include "rules/hold_spins.h"

struct HoldBoards {
  HoldRules rules;
  std::function<int(Chance&)> coin;  // which one lands
  std::uint64_t oneIn = 20;          // in an open cell
  // So many land in each respin, and none after those.
  std::optional<std::vector<std::int64_t>> wished;

  std::vector<Grid> Draw(Grid first, Chance& chance) const;
};
