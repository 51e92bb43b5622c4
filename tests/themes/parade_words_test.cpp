// Who chooses a card of the parade gets the free games that it names.

#include "api/slot.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "rules/theme10056/drum_parade.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct ParadeWords : Spins, testing::WithParamInterface<int> {
  ParadeWords() : Spins("1056") {}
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
