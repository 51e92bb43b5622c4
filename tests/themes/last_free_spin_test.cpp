// A bonus's win must be celebrated before free games end or begin.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/spin_steps.h"

struct LastSpin {
  const char *machine, *wish;
};
struct LastFreeSpin : MachineFixture, testing::WithParamInterface<LastSpin> {
  LastFreeSpin() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, LastFreeSpin,
                         testing::Values(LastSpin{"1030", "slots 11 1002 11"}, LastSpin{"1034", "full respin"},
                                         LastSpin{"1058", "bonus 14 0 1"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(LastFreeSpin, CelebratesTheBonusThatItBrings) {
  Wish("free game");
  game.Tap("ButtonSpin");
  const auto slot = Model<ISlotGameModel>();
  AdvanceUntil([&] { return slot->HasFreeGame && slot->FreeGame->freeSpins == 1; });
  Wish(GetParam().wish);
  AdvanceUntil([&] { return slot->HasBonusGame; });
  AdvanceUntil([&] { return !slot->HasBonusGame; });
  AdvanceUntil([&] { return game.Sees("UIBigWin") || !slot->HasFreeGame; });
  EXPECT_TRUE(slot->HasFreeGame);
  FinishTurn();
}

// One spin wins a bonus and free games.
struct BonusBeforeFreeGames : MachineFixture, testing::WithParamInterface<const char*> {
  BonusBeforeFreeGames() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, BonusBeforeFreeGames, testing::Values("1030", "1053", "1058"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(BonusBeforeFreeGames, IsCelebrated) {
  Wish("both");
  game.Tap("ButtonSpin");
  const auto slot = Model<ISlotGameModel>();
  AdvanceUntil([&] { return slot->HasBonusGame; });
  const bool isLarge = SpinWin::Of(slot->FeatureBaseWin(E_FEATURE_GAME::FeatureBonusGame)).HasDisplay();
  AdvanceUntil([&] { return !slot->HasBonusGame; });
  AdvanceUntil([&] { return game.Sees("UIBigWin") || SlotGame::instance->InSpin; });
  EXPECT_EQ(game.Sees("UIBigWin"), isLarge);
  FinishTurn();
}
