#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

// Free games from a jar count on the way to super ones like all others; the fifth time they are super.
TEST(ScarabMachine, EveryFifthFreeGameIsSuperAlsoFromAJar) {
  constexpr int kTimes = 6;
  const auto machine = SlotMachine::Load("gateway/machines/theme10018/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.Begin(chance);
  for (int time = 1; time <= kTimes; ++time) {
    SCOPED_TRACE(time);
    round.Spin(machine->defaultBet, Wish(time % 2 == 0 ? "free game" : "treasure 2001"), time, chance);
    const auto own = msg::Parse<Slot2::TEgyptFreeGame>(*round.last->freeGame->msgBytes);
    EXPECT_EQ(own->trFgTimes, time <= 5 ? time : 1);
    EXPECT_EQ(own->trSFG, time == 5);
    while (round.Pending() != Slot2::FEATURE_MAIN_GAME) {
      while (round.HasFreeSpin()) round.FreeSpin({}, time, chance);
      round.Collect();
    }
  }
}
