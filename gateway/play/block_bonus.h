#pragma once
// The bonus with a block of cells that walks over the board, and collects coins and gems.

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "rules/walking_block.h"

namespace Slot2 {
struct TBonusGame;
}  // namespace Slot2

struct DrawnBlocks {
  std::vector<Grid> boards;            // the board at the beginning, and the board after each spin
  std::vector<Block> blocks;           // the block's position and size, by the number of collected gems
  std::vector<std::int32_t> jackpots;  // jackpots that the block collects, in the order in which it gets them
  std::int64_t win = 0;                // coins without the jackpots

  int Gems() const { return int(blocks.size()) - 1; }
  Slot2::TBonusGame Pay(const SlotMachine::Plan& plan);  // pays and resets the jackpots
};

struct BlockBonusRules {
  int rows = 5, spins = 5;
  BlockSymbol (*read)(int symbol) = nullptr;
  std::function<int(Rng&)> land;  // draws what lands in a cell; 0: nothing
};
DrawnBlocks DrawBlockBonus(const BlockBonusRules& rules, std::int64_t bet, Rng& rng);
