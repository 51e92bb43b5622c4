// Lamps that lead to a super bonus. The screen must show as many lit lamps as the server has sent, and none at low
// bets.

#include "api/bets.h"
#include "api/slot.h"
#include "machine_fixture.h"
#include "screen_log.h"

struct LampRow {
  const char *machine, *wish;
  std::string lit, dark;
  const char* super;  // a spin that brings the super bonus, or null
  friend void PrintTo(const LampRow& row, std::ostream* out) { *out << row.machine; }
};
struct SuperLamps : MachineFixture, testing::WithParamInterface<LampRow> {
  SuperLamps() : MachineFixture(GetParam().machine) {}
  void Turn(const char* wish) {
    PlayTurn(wish);
    game.Wait(1);
  }
  static std::string Lamps() { return ScreenLog{"Credit{}", "SuperLock"}.ReadNew(); }
};
INSTANTIATE_TEST_SUITE_P(, SuperLamps,
                         testing::Values(LampRow{"1057", "free 1", "x......", ".......", "free 1 1"},
                                         LampRow{"1062", "meter 3", "xxx....", ".......", "super"},
                                         LampRow{"1068", "meter 3", "xxx.....", "........", "super"},
                                         LampRow{"1080", "lamps 3", "xxx....", ".......", nullptr}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(SuperLamps, BurnOnlyAtAHighBet) {
  const auto& [machine, wish, lit, dark, super] = GetParam();
  TriggerEvents("levels 30\n");  // unlocks higher bets, as low bets can't light lamps
  Turn("nothing");
  const std::int64_t low = Model<ISlotGameModel>()->BetList().front(), high = System<IBetSystem>()->GetMaxBet();
  System<IBetSystem>()->SetCurBet(high, false);
  if (super) {
    Turn(super);
    EXPECT_EQ(Lamps(), dark + " | -\n");
  }
  Turn(wish);
  EXPECT_EQ(Lamps(), lit + " | -\n");
  System<IBetSystem>()->SetCurBet(low, false);
  game.Wait(1);
  EXPECT_THAT(Lamps(), testing::StartsWith(dark + " | "));
  EXPECT_TRUE(game.Sees("SuperLock"));
  System<IBetSystem>()->SetCurBet(high, false);
  game.Wait(1);
  EXPECT_EQ(Lamps(), lit + " | -\n");
}
