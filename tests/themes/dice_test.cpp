// The dice town's respins: only a full board wins GRAND, and before all else.

#include "api/slot.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/hold_spins.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct DiceRespins : Spins {
  std::string first;  // jackpot that he is told of

  DiceRespins() : Spins("1016") {}
  void Watch() override {
    if (first.empty() && game.Sees("UIJPDialog_10016/Title")) first = game.Text("UIJPDialog_10016/Title");
  }
};

TEST_F(DiceRespins, GrandTakesEachCell) {
  // Five coins begin it.
  for (const auto& [wish, open] : {std::pair("respin 14", 1), std::pair("respin 15", 0)}) {
    SCOPED_TRACE(wish);
    first.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
    const auto own = Own<Slot2::TRichManBonusGame>(Model<ISlotGameModel>()->BonusGame);
    ASSERT_EQ(EmptyCells(GridsOf(own->themeReSpin).back()), open);
    EXPECT_EQ(first == "GRAND JACKPOT", open == 0) << first;
  }
}
