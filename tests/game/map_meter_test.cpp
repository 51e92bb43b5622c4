// Meters that fill until the player moves on along a machine's map.

#include "engine/ui.h"
#include "machine_fixture.h"
#include "machines.h"

struct MapMeters : MachineFixture, testing::WithParamInterface<std::string> {
  MapMeters() : MachineFixture(GetParam()) {}
  float Shown() const { return game.Find("collectCoinProgressImage").Get<Image>()->fillAmount; }
};
INSTANTIATE_TEST_SUITE_P(, MapMeters, testing::Values("1001", "1002", "1004", "1005"),
                         [](const auto& row) { return FolderNumber(row.param); });

// Spins without a feature fill the meter, too. After re-entry, the meter must show what the server has counted.
TEST_P(MapMeters, FillWithEachSpin) {
  constexpr int kMaxSpins = 60;  // some spins bring no symbols for the meter
  // A new player's meter may already be nearly full. Such a meter isn't checked, because only a feature completes it.
  constexpr float kNearlyFull = 0.95F;
  const float before = Shown();
  for (int i = 0; i < kMaxSpins && (i == 0 || (Shown() <= before && before < kNearlyFull)); ++i) {
    PlayTurn("nothing");
    game.Wait(1);
  }
  game.Wait(3);
  const float after = Shown();
  if (before < kNearlyFull) EXPECT_GT(after, before);
  Leave();
  Enter();
  EXPECT_FLOAT_EQ(Shown(), after);
}

// The player may open the map during a spin. The machine then waits until the map is closed.
struct MapsAmidASpin : MachineFixture, testing::WithParamInterface<std::string> {
  MapsAmidASpin() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, MapsAmidASpin, testing::Values("1001", "1004"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(MapsAmidASpin, HoldUpNothing) {
  constexpr float kPause = 8;
  Wish("win 3");
  game.Tap("ButtonSpin");
  game.Tap("ButtonMap");
  game.Until("BackButton");
  game.Wait(kPause);
  EXPECT_TRUE(game.Sees("BackButton"));
  game.Tap("BackButton");
  FinishTurn();
}

struct AtTheOrchard_10002 : MachineFixture {
  AtTheOrchard_10002() : MachineFixture("1002") {}
};

// While the reels still turn, the map must not open: it would show the result too early, and cover the reels.
TEST_F(AtTheOrchard_10002, TheMapWaitsUntilTheTurnIsOver) {
  const auto opens = [&] {
    game.TapAt(Input::WorldToScreen(game.Find("ButtonMap").WorldRect().Center()));
    game.Wait(1);
    return game.Sees("UIMap_10002");
  };
  Wish("win 3");
  game.Tap("ButtonSpin");
  EXPECT_FALSE(opens());
  FinishTurn(false);
  EXPECT_TRUE(opens());
}
