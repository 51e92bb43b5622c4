// If the last free spin wins a bonus, this win must be celebrated before the free games end.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/free_game.msg.h"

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
