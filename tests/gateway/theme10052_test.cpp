#include "at_machine.h"

#include <gtest/gtest.h>

#include "gateway/bet_table.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"

TEST(BalloonMachine_10052, ABeginnersHighestBetBringsRicherCoins) {
  AtMachine at("10052");
  const std::vector<std::int64_t> bets = BetTable::Lowest(BetTable::OpenAt(1));
  const auto dearest = [&](std::int64_t bet) {
    return OwnMessage<Slot2::TFuDaiFreeGame>(at.Spin(bet, Wish("burst 5")).freeGame).coinScope.back();
  };
  EXPECT_GT(dearest(bets.back()), dearest(bets.front()));
}
