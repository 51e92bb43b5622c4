#include "gateway/play/block_bonus.h"

#include "gateway/play/begin_features.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

DrawnBlocks DrawBlockBonus(const BlockBonusRules& rules, std::int64_t bet, Rng& rng) {
  constexpr std::size_t kColumns = 5;
  Block block = Block::Begin(rules.rows);
  DrawnBlocks bonus{.blocks = {block}};
  for (int left = rules.spins; left >= 0; --left) {
    Grid board(kColumns, std::vector<int>(std::size_t(rules.rows)));
    for (std::vector<int>& column : board)
      for (int& cell : column) cell = rules.land(rng);
    for (const BlockStep& step : Collect(block, board, rules.read)) {
      left += step.spins;
      if (step.prize.jackpot >= 0) bonus.jackpots.push_back(step.prize.jackpot);
      bonus.win += bet * step.prize.tenths / 10;
    }
    // The index in `blocks` is the number of collected gems, so each new gem needs an entry.
    bonus.blocks.resize(std::size_t(block.gems) + 1, block);
    bonus.boards.push_back(std::move(board));
  }
  return bonus;
}

Slot2::TBonusGame DrawnBlocks::Pay(const SlotMachine::Plan& plan) {
  Slot2::TBonusGame game = BonusGame(plan);
  game.bonusWin = win;
  for (const std::int32_t id : jackpots) plan.jackpots->WinIn(game, id, plan.bet);
  return game;
}
