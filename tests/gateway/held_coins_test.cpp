#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/lock_link.h"

// Coins lie on the reels for some spins.
TEST(LockLinkMachine, ACoinThatStaysKeepsItsWorth) {
  for (const std::string theme : {"10032", "10050"}) {
    SCOPED_TRACE(theme);
    AtMachine at(theme);
    Grid before;
    int stayed = 0;
    for (int spin = 1; spin <= 500; ++spin) {
      const auto own = Own<Slot2::RevavoReveThemeInfo>(at.Spin(at.machine->bets.front()).themeInfo);
      Grid now;
      for (const auto& column : own.effDial.at(0)->corEffDial) now.push_back(column->elements);
      for (std::size_t x = 0; x < before.size(); ++x)
        for (std::size_t y = 0; y < before[x].size(); ++y)
          if (LockLink::Stays(before[x][y]) && LockLink::Stays(now[x][y])) {
            ASSERT_EQ(now[x][y], before[x][y]) << "spin " << spin;
            ++stayed;
          }
      before = std::move(now);
      if (at.round.Pending() != Slot2::FEATURE_MAIN_GAME) before.clear();
      at.EndTurn();
    }
    EXPECT_GT(stayed, 500);
  }
}
