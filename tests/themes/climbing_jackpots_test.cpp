// Jackpots above the reels climb from spin to spin. Only a jackpot that was won falls.

#include "machine_fixture.h"

struct ClimbingJackpots : MachineFixture {
  ClimbingJackpots() : MachineFixture("1025") {}
  std::vector<std::string> sums;
  void Watch() override {
    const std::string now = game.Text("textJp0");
    if (sums.empty() || sums.back() != now) sums.push_back(now);
  }
};

TEST_F(ClimbingJackpots, NeverFall) {
  Wish("nothing\nwin 3\nnothing\nwin 3");
  for (int i = 0; i < 4; ++i) {
    game.Tap("ButtonSpin");
    FinishTurn(false);
  }
  EXPECT_GT(sums.size(), 20U);
  const auto falls = [](const std::string& before, const std::string& now) {
    return std::pair(now.size(), now) < std::pair(before.size(), before);
  };
  const auto fallen = std::ranges::adjacent_find(sums, falls);
  EXPECT_EQ(fallen, sums.end()) << (fallen == sums.end() ? "" : fallen[0] + " -> " + fallen[1]);
}
