#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

using namespace Slot2;

TEST(ZombieMachine_10062, EachPowerRaisesAPrize) {
  constexpr int kSpins = 5000, kPower = 32;
  AtMachine at("10062");
  int powers = 0;
  for (int i = 0; i < kSpins; ++i) {
    at.Spin(at.machine->bets.back());
    const auto& reels = at.session.last->themeInfo->wheel->reels;
    if (std::ranges::any_of(reels, [&](const auto& reel) { return std::ranges::count(reel->symbols, kPower) > 0; })) {
      const auto raised = OwnMessage<TRererudEzaveThemeInfo>(at.session.last->themeInfo).powerUpDeltas;
      ASSERT_EQ(raised.size(), 1);
      EXPECT_GT(raised.front()->delta, 0);
      ++powers;
    }
    at.EndTurn();
  }
  EXPECT_GT(powers, kSpins / 100);
}
