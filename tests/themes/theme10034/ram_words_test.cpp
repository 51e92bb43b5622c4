// Free games in which tall wilds cover whole reels.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct RamWords_10034 : MachineFixture {
  RamWords_10034() : MachineFixture("1034") {}
};

TEST_F(RamWords_10034, ATallWildCoversEachReelThatIsNamed) {
  Wish("free game\nwild reels 1 4\n");
  game.Tap("ButtonSpin");
  std::set<int> covered, told;
  AdvanceUntil([&] {
    const auto slot = Model<ISlotGameModel>();
    if (!slot->HasFreeGame || !slot->FreeGame) return false;
    const std::vector<int> named = OwnMessage<Slot2::TVudoRoziFreeGame>(slot->FreeGame)->wildReelIndex;
    if (named != std::vector{1, 4}) return false;
    told = {1, 4};
    covered.clear();
    const auto& held = SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter3);
    for (const auto& [cell, begin] : held.covered)
      if (cell.y == 3) covered.insert(cell.x);
    return SlotGame::instance->AtRest();
  });
  EXPECT_EQ(covered, told);
}
