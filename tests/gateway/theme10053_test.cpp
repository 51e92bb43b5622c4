#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/ThemeCommon/free_game.msg.h"

// Every sixth win of free games brings super free games. Here, four wins are at a high bet, and two at a low one.
TEST(TrainMachine_10053, SuperFreeGamesArePlayedAtTheAverageBet) {
  AtMachine at("10053");
  const std::int64_t high = at.machine->bets.back(), low = high / 2;
  for (const std::int64_t bet : {high, high, high, high, low, low}) {
    at.Spin(bet, Wish("free game"));
    if (at.session.last->freeGame->avgBet) break;
    at.EndTurn();
  }
  ASSERT_TRUE(at.session.last->freeGame->avgBet);
  EXPECT_EQ(at.session.last->freeGame->bet, (4 * high + 2 * low) / 6);
}
