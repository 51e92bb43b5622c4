#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"

// Every fifth win of free games brings super free games. Free games can also be won from a jar, in a bonus.
TEST(ScarabMachine_10018, EveryFifthFreeGameIsSuperAlsoFromAJar) {
  constexpr int kRepetitions = 6;
  AtMachine at("10018");
  for (int time = 1; time <= kRepetitions; ++time) {
    SCOPED_TRACE(time);
    const auto& spin = at.Spin(at.machine->defaultBet, Wish(time % 2 == 0 ? "free game" : "treasure 2001"));
    const auto own = OwnMessage<Slot2::TEgyptFreeGame>(spin.freeGame);
    EXPECT_EQ(own.trFgTimes, time <= 5 ? time : 1);
    EXPECT_EQ(own.trSFG, time == 5);
    at.EndTurn();
  }
}
