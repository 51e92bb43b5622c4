// Symbols that blink when they win.

#include "machine_fixture.h"
#include "slot/board/slot_game.h"

// In these two machines, all winning symbols except wilds blink. The first one's fade, the second one's vanish at once.
struct WinningSymbols : MachineFixture, testing::WithParamInterface<const char*> {
  WinningSymbols() : MachineFixture(GetParam()) {}
  static std::vector<AbstractSlotSymbolAnim*> Winning() {
    return SlotGame::instance->LineAnim()->Layer(UILineAnimType::Symbol).parent->GetAllBelow<AbstractSlotSymbolAnim>();
  }
  static bool IsAnyHidden() {
    return std::ranges::any_of(Winning(), [](const AbstractSlotSymbolAnim* symbol) {
      return !symbol->skeleton->node->Active() || symbol->skeleton->color.a < 0.1F;
    });
  }
};
INSTANTIATE_TEST_SUITE_P(, WinningSymbols, testing::Values("1043", "1050"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(WinningSymbols, BlinkAndAreVisibleInTheNextWin) {
  for (int spin = 0; spin < 3; ++spin) {
    Wish("win 2 4\n");
    game.Tap("ButtonSpin");
    game.Until([] { return !SlotGame::instance->InSpin && !Winning().empty(); });
    EXPECT_FALSE(IsAnyHidden());
    FinishTurn();
    game.Until(IsAnyHidden, 5);
  }
}
