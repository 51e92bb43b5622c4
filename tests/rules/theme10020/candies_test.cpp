#include "rules/theme10020/candies.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

using namespace Candies;

TEST(Candies_10020, EachKindOfFreeGameHasItsColours) {
  EXPECT_EQ(PlayedIn(1), (Played{false, false, true}));
  EXPECT_EQ(PlayedIn(5), (Played{true, false, true}));
  EXPECT_EQ(PlayedIn(7), (Played{true, true, true}));
  for (const int none : {-1, 0, 8}) EXPECT_EQ(PlayedIn(none), Played{}) << none;
  for (int kind = 0; kind < 8; ++kind) EXPECT_EQ(KindOf(PlayedIn(kind)), kind);
}

TEST(Candies_10020, EachBetHasItsOwnPumpkins) {
  struct Level {
    std::int64_t bet;
    int lv;
  };
  struct Spins {
    std::int64_t bet;
    int fgAccTimes;
  };
  struct Cuts {
    std::int64_t bet;
    int symbolRemoveLv;
  };
  struct More {
    std::int64_t bet;
    std::vector<int> jpAddMulti;
  };
  const auto row = [](auto value) { return std::make_shared<decltype(value)>(value); };
  const struct {
    std::vector<std::shared_ptr<Level>> blueLv, redLv, goldLv;
    std::vector<std::shared_ptr<Spins>> blueFGInfo;
    std::vector<std::shared_ptr<Cuts>> redFGInfo;
    std::vector<std::shared_ptr<More>> goldFGInfo;
  } info = {.blueLv = {row(Level{10, 1}), row(Level{20, 5})},
            .redLv = {row(Level{10, 2}), row(Level{10, 1})},
            .blueFGInfo = {row(Spins{10, 12}), row(Spins{20, 15})},
            .redFGInfo = {row(Cuts{10, 1})},
            .goldFGInfo = {row(More{20, {2, 0, 5, 0, 9}})}};
  EXPECT_EQ(PumpkinsAt(info, 10), (Pumpkins{.levels = {1, 1, 0}, .spins = 12, .cuts = 1}));
  EXPECT_EQ(PumpkinsAt(info, 20), (Pumpkins{.levels = {2, 0, 0}, .spins = 15, .more = {2, 0, 5, 0}}));
  EXPECT_EQ(PumpkinsAt(info, 30), Pumpkins{});

  Pumpkins opened = PumpkinsAt(info, 20);
  opened.Empty({true, false, false});
  EXPECT_EQ(opened, (Pumpkins{.more = {2, 0, 5, 0}}));
}
