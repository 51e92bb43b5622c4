// Who chooses a card of the parade gets the free games that it names, and the drum's coins show what they win.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "rules/theme10056/drum_parade.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct ParadeWords : Spins, testing::WithParamInterface<int> {
  ParadeWords() : Spins("1056") {}
};
struct ParadePick : Spins {
  ParadePick() : Spins("1056") {}
};
INSTANTIATE_TEST_SUITE_P(, ParadeWords, testing::Values(0, 2));

TEST_P(ParadeWords, ACardBringsTheSpinsAndRowsThatItNames) {
  const std::string card = std::to_string(GetParam());
  Wish("choice 2");
  game.Tap("ButtonSpin");
  game.Until([&] { return game.Sees("ChoiceNews") && game.Text("ChoiceNews") == "CHOOSE YOUR FREE GAMES"; }, 120);
  const std::string spins = game.Text("Spins" + card), rows = game.Text("Rows" + card);
  game.Tap("Choice" + card);
  game.Until([] { return Model<ISlotGameModel>()->HasFreeGame && !Model<ISlotGameModel>()->HasPickGame; }, 60);
  const auto free = Model<ISlotGameModel>()->FreeGame;
  EXPECT_EQ(std::to_string(free->totalFreeSpins), spins);
  EXPECT_EQ(std::to_string(DrumParade::RowsOfBoard(Own<Slot2::TVeraderOvuzuFreeGame>(free)->reelSize)) + " ROWS", rows);
}

TEST_F(ParadePick, SuperTakesThePlaceOfGrand) {
  for (const auto& [wish, face, other] : {std::tuple("pick 3", "Face3", "Face4"), {"pick 3 1", "Face4", "Face3"}}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    const auto open = [&](const char* name) {
      int count = 0;
      for (const Node* const tile : game.Find("PickGame/Tiles").Children()) {
        const Node* const picture = tile->FindDeep(name);
        count += picture && picture->Active();
      }
      return count;
    };
    int most = 0, others = 0;
    game.Until(
        [&] {
          PressOn();
          if (!game.Sees("PickGame")) return false;
          for (const Node* const tile : game.Find("PickGame/Tiles").Children())
            if (Any(40) == 0) game.TapAt(Input::WorldToScreen(tile->WorldRect().Center()));
          most = std::max(most, open(face));
          others = std::max(others, open(other));
          return game.Sees("UIJPDialog_10056");
        },
        120);
    EXPECT_EQ(most, 3);
    EXPECT_EQ(others, 0);
    FinishTurn(false);
  }
}
