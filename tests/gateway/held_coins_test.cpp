#include "at_machine.h"

#include <gtest/gtest.h>

#include "gateway/play/kept_cells.h"
#include "gateway/play/kept_coins.h"
#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/lock_link.h"

// A coin that has landed stays on the reels for some spins, and is only paid later.
TEST(LockLinkMachine_10032, ACoinThatStaysKeepsItsWorth) {
  for (const std::string theme : {"10032", "10050"}) {
    SCOPED_TRACE(theme);
    AtMachine at(theme);
    Grid before;
    int stayed = 0;
    for (int spin = 1; spin <= 500; ++spin) {
      const auto own = OwnMessage<Slot2::RevavoReveThemeInfo>(at.Spin(at.machine->bets.front()).themeInfo);
      Grid now;
      for (const auto& column : own.effDial.at(0)->corEffDial) now.push_back(column->elements);
      for (std::size_t x = 0; x < before.size(); ++x)
        for (std::size_t y = 0; y < before[x].size(); ++y)
          if (LockLink::Stays(before[x][y]) && LockLink::Stays(now[x][y])) {
            ASSERT_EQ(now[x][y], before[x][y]) << "spin " << spin;
            ++stayed;
          }
      before = std::move(now);
      if (at.session.Pending() != Slot2::FEATURE_MAIN_GAME) before.clear();
      at.EndTurn();
    }
    EXPECT_GT(stayed, 500);
  }
}

TEST(KeptSymbols, AreFoundAndSentWithTheirPlaces) {
  constexpr int kWild = 9;
  Slot2::TWheelInfo wheel;
  for (const std::vector<std::int32_t>& symbols : {std::vector{1, 9, 9}, {2, 3, 4}, {9, 5, 9}}) {
    Slot2::TReelInfo reel;
    reel.symbols = symbols;
    wheel.reels.emplace_back(std::move(reel));
  }
  const Cells wilds{{0, 1}, {0, 2}, {2, 0}, {2, 2}};
  EXPECT_EQ(CellsOf(wheel, kWild), wilds);
  EXPECT_EQ(CellsIn(ListOf(wilds)), wilds);
  const Coins coins = CoinsOn(wheel, [](int symbol) { return symbol > 4; });
  EXPECT_EQ(coins, (Coins{{{0, 1}, 9}, {{0, 2}, 9}, {{2, 0}, 9}, {{2, 1}, 5}, {{2, 2}, 9}}));
  EXPECT_EQ(CoinsIn(ListOf(coins)), coins);
}
