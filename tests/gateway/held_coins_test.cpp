#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "rules/lock_link.h"

// Coins lie on the reels for some spins.
TEST(LockLinkMachine, ACoinThatStaysKeepsItsWorth) {
  for (const std::string theme : {"10032", "10050"}) {
    SCOPED_TRACE(theme);
    const auto machine = SlotMachine::Load("gateway/machines/theme" + theme + "/rules.json");
    Chance chance(1);
    Round round{.machine = machine.get()};
    round.Begin(chance);
    Grid before;
    int stayed = 0;
    for (int spin = 1; spin <= 500; ++spin) {
      round.Spin(machine->bets.front(), {}, spin, chance);
      const auto own = msg::Parse<Slot2::RevavoReveThemeInfo>(*round.last->themeInfo->msgBytes);
      Grid now;
      for (const auto& column : own->effDial.at(0)->corEffDial) now.push_back(column->elements);
      for (std::size_t x = 0; x < before.size(); ++x)
        for (std::size_t y = 0; y < before[x].size(); ++y)
          if (LockLink::Stays(before[x][y]) && LockLink::Stays(now[x][y])) {
            ASSERT_EQ(now[x][y], before[x][y]) << "spin " << spin;
            ++stayed;
          }
      before = std::move(now);
      while (round.Pending() != Slot2::FEATURE_MAIN_GAME) {
        before.clear();
        while (round.HasFreeSpin()) round.FreeSpin({}, spin, chance);
        round.Collect();
      }
    }
    EXPECT_GT(stayed, 500);
  }
}
