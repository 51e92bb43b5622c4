#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "gateway/stakes.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

// The game promises them beside his highest bet.
TEST(BalloonMachine, ABeginnersHighestBetBringsRicherCoins) {
  const auto machine = SlotMachine::Load("gateway/machines/theme10052/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.jackpotResets.resize(machine->jackpots.size());
  round.Begin(chance);
  const std::vector<std::int64_t> bets = Stakes::Lowest(Stakes::OpenAt(1));
  const auto dearest = [&](std::int64_t bet) {
    round.Spin(bet, Wish("burst 5"), 1, chance);
    return Own<Slot2::TFuDaiFreeGame>(round.last->freeGame).coinScope.back();
  };
  EXPECT_GT(dearest(bets.back()), dearest(bets.front()));
}
