#pragma once
// The bonus of a block that collects (rules/walking_block.h), played through at once: the game shows it board by board.

#include "gateway/play/chance.h"
#include "gateway/play/slot_machine.h"
#include "rules/walking_block.h"

namespace Slot2 {
struct TBonusGame;
}  // namespace Slot2

struct DrawnBlocks {
  std::vector<Grid> boards;            // the first one, and one for each spin
  std::vector<Block> blocks;           // where it stands with so many gems
  std::vector<std::int32_t> jackpots;  // in the order in which it gets them
  std::int64_t win = 0;                // without the jackpots

  int Gems() const { return int(blocks.size()) - 1; }
  Slot2::TBonusGame Pay(const SlotMachine::Plan& plan);  // prices the jackpots, and they begin anew
};

struct BlockBonusRules {
  int rows = 5, spins = 5;
  BlockSymbol (*read)(int symbol) = nullptr;
  std::function<int(Chance&)> land;  // what comes to a cell; 0: nothing
};
DrawnBlocks DrawBlockBonus(const BlockBonusRules& rules, std::int64_t bet, Chance& chance);
