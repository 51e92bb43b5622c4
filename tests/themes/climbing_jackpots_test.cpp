// Jackpots above the reels climb from spin to spin. Only a jackpot that was won falls.

#include "machine_fixture.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct ClimbingJackpots : MachineFixture {
  explicit ClimbingJackpots(const char* number = "1025") : MachineFixture(number) {}
  std::vector<std::string> sums;
  void Watch() override {
    const std::string now = game.Text("textJp0");
    if (sums.empty() || sums.back() != now) sums.push_back(now);
  }
  void ExpectNoFall() const {
    const auto falls = [](const std::string& before, const std::string& now) {
      return std::pair(now.size(), now) < std::pair(before.size(), before);
    };
    EXPECT_GT(sums.size(), 20U);
    const auto fallen = std::ranges::adjacent_find(sums, falls);
    EXPECT_EQ(fallen, sums.end()) << (fallen == sums.end() ? "" : fallen[0] + " -> " + fallen[1]);
  }
};

TEST_F(ClimbingJackpots, NeverFall) {
  Wish("nothing\nwin 3\nnothing\nwin 3");
  for (int i = 0; i < 4; ++i) {
    game.Tap("ButtonSpin");
    FinishTurn(false);
  }
  ExpectNoFall();
}

// A bonus pays fixed amounts, which are lower than those that have climbed. They come together with its board.
struct Bonus {
  const char *machine, *wish;
};
struct JackpotsBesideABonus : ClimbingJackpots, testing::WithParamInterface<Bonus> {
  JackpotsBesideABonus() : ClimbingJackpots(GetParam().machine) {}
  void Watch() override {
    if (SlotGame::instance->node->GetAbove<MachineView>()->Shown() == 0) ClimbingJackpots::Watch();
  }
};
INSTANTIATE_TEST_SUITE_P(, JackpotsBesideABonus,
                         testing::Values(Bonus{"1017", "respin 2010 3001 2005"}, Bonus{"1025", "respin 2"},
                                         Bonus{"1034", "respin 3"}, Bonus{"1043", "respin"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(JackpotsBesideABonus, DontFallInSight) {
  PlayTurn("nothing");
  PlayTurn(GetParam().wish);
  ExpectNoFall();
}
