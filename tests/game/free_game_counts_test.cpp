// Tests how the screen counts free games.

#include "machine_fixture.h"

struct LionSpins_10035 : MachineFixture {
  LionSpins_10035() : MachineFixture("1035") {}
};

TEST_F(LionSpins_10035, ABasketStartsAgainOnceItIsPlayed) {
  PlayTurn("flower 1\nfree game 1\n");
  // A flower that lands adds free games to a basket. At the start, the basket has eight.
  game.Until([this] { return std::stoi(game.Text("TextGames0")) > 8; });
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Expect("TextGames0", "8");
}

// During free games, a prize may change the number of free spins. The counter must not go back before the player has
// seen this prize.
struct MansionSpins_10038 : MachineFixture {
  MansionSpins_10038() : MachineFixture("1038") {}
  int last = 0, highest = 0;
  void Watch() override {
    if (!game.Sees("TextFreeGame")) return;
    const int now = std::stoi(game.Text("TextFreeGame"));
    EXPECT_GE(now, last) << game.Text("TextFreeGame");
    last = now;
    highest = std::max(highest, now);
  }
};

TEST_F(MansionSpins_10038, FreeGamesAreNeverCountedBack) {
  PlayTurn("house hammer\nframes 1\nhouse coin\n");
  EXPECT_EQ(highest, 2);
}

// Three lamps add a free spin. The message about the added spin must be shown even if STOP is pressed.
struct SleighSpins_10029 : MachineFixture {
  SleighSpins_10029() : MachineFixture("1029") {}
};

TEST_F(SleighSpins_10029, EachRowOfLampsAddsASpinAndShowsIt) {
  constexpr int kMaxLooks = 6000, kFramesBetweenPresses = 10;
  Wish("free game\ngroups 6\ngroups 6\ngroups 6\ngroups 6\n");
  game.Tap("ButtonSpin");
  game.Until("leftButton");
  game.Tap("leftButton");
  game.Until("TextFreeGame");
  const auto spins = [this] {
    return std::stoi(game.Text("TextFreeGame").substr(game.Text("TextFreeGame").find('/') + 1));
  };
  const int before = spins();
  int told = 0;
  Ref<Node> seen;  // the last message that was counted; the next one may follow at once
  for (int i = 0; i < kMaxLooks && (seen || std::stoi(game.Text("TextFreeGame")) <= 4); ++i) {
    if (i % kFramesBetweenPresses == 0 && game.Sees("ButtonStop")) game.Tap("ButtonStop");
    game.Wait(0.05);
    const Ref<Node> now = game.Sees("AddedSpin") ? &game.Find("AddedSpin") : nullptr;
    told += now && now != seen;
    seen = now;
  }
  EXPECT_GE(told, 8);
  EXPECT_EQ(told, spins() - before);
}
