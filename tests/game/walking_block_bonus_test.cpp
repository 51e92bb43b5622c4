// The bonuses in which a block walks over the board. The server sends all boards at once, and the game counts along.

#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "spins_fixture.h"

struct BlockWalk {
  std::string machine, wish;
  friend void PrintTo(const BlockWalk& walk, std::ostream* out) { *out << walk.machine; }
};
struct BlockWalks : Spins, testing::WithParamInterface<BlockWalk> {
  BlockWalks() : Spins(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, BlockWalks,
                         testing::Values(BlockWalk{"1054", "gems 6"}, BlockWalk{"1065", "bonus 3"},
                                         BlockWalk{"1065", "bonus 7"}),
                         [](const auto& row) { return row.param.machine + "_" + std::to_string(row.index); });

TEST_P(BlockWalks, WhatIsCountedIsWhatIsWon) {
  constexpr double kLongest = 1500;
  const auto written = [&](const char* text) { return game.Find(text).Get<Text>()->GetText(); };
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  std::string spins, collected;
  std::int64_t won = 0;
  game.Until(
      [&] {
        PressOn();
        if (game.Sees("TextCollected")) {
          spins = written("TextFreeGame"), collected = written("TextCollected");
          won = Model<ISlotGameModel>()->BonusGame->bonusWin;
        }
        return IsIdle();
      },
      kLongest);
  EXPECT_GT(won, 0);
  EXPECT_EQ(collected, Written(won));
  const auto slash = spins.find(" / ");
  ASSERT_NE(slash, std::string::npos) << spins;
  EXPECT_EQ(spins.substr(0, slash), spins.substr(slash + 3));  // no spin is left
  EXPECT_EQ(failures, std::vector<std::string>{});
}
