#include "gateway/play/block_bonus.h"

#include "gateway/play/chance.h"
#include "gateway/play/pots.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

DrawnBlocks DrawBlockBonus(const BlockBonusRules& rules, std::int64_t bet, Chance& chance) {
  constexpr std::size_t kColumns = 5;
  Block block = Block::Begin(rules.rows);
  DrawnBlocks bonus{.blocks = {block}};
  for (int left = rules.spins; left >= 0; --left) {
    Grid board(kColumns, std::vector<int>(std::size_t(rules.rows)));
    for (std::vector<int>& column : board)
      for (int& cell : column) cell = rules.land(chance);
    for (const BlockStep& step : Collect(block, board, rules.read)) {
      left += step.spins;
      if (step.prize.jackpot >= 0) bonus.jackpots.push_back(step.prize.jackpot);
      bonus.win += bet * step.prize.tenths / 10;
    }
    // The game asks where it stands only once a board is done.
    bonus.blocks.resize(std::size_t(block.gems) + 1, block);
    bonus.boards.push_back(std::move(board));
  }
  return bonus;
}

Slot2::TBonusGame DrawnBlocks::Pay(const SlotMachine::Plan& plan) {
  Slot2::TBonusGame game{.bonusWin = win, .bet = plan.bet};
  game.jpShow = plan.pots->Shown(plan.bet);
  for (const std::int32_t id : jackpots) {
    Slot2::TJpWin won = plan.pots->Win(id, plan.bet);
    game.bonusWin = game.bonusWin + won.jpWin;
    game.jpWin.push_back(std::move(won));
  }
  return game;
}

std::vector<msg::Sub<Slot2::TSlotsReelInfo>> BoardsOf(const std::vector<Grid>& grids) {
  std::vector<msg::Sub<Slot2::TSlotsReelInfo>> boards;
  for (const Grid& grid : grids) {
    Slot2::TWheelInfo wheel;
    for (const std::vector<int>& column : grid) wheel.reels.push_back(Slot2::TReelInfo{.symbols = column});
    boards.push_back(Slot2::TSlotsReelInfo{.wheel = std::move(wheel)});
  }
  return boards;
}
