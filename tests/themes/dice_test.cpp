// The dice town's respins: only a full board wins GRAND, and before all else.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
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

struct DiceTownGame : Spins {
  std::string red, blue;       // as the game has counted them
  std::set<std::string> paid;  // "X 450"

  DiceTownGame() : Spins("1016") {}
  void Watch() override {
    for (const char* const button : {"redBtn", "OkBtn", "UICbCollect_10016/ButtonCollect"})
      if (game.frames % 60 == 0 && game.Sees(button))
        return game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
    if (game.Sees("UICbMain_10016/Times0"))
      red = game.Text("UICbMain_10016/Times0"), blue = game.Text("UICbMain_10016/Times1");
    if (!game.Sees("UICbEnd_10016")) return;
    for (const Text* const text : game.Find("UICbEnd_10016").GetAllBelow<Text>()) {
      const std::string& words = text->GetText();  // "30M X 450"
      if (const auto at = words.find(" X "); at != words.npos && std::isdigit(words.back()))
        paid.insert("X" + words.substr(at + 3));
    }
  }
};

TEST_F(DiceTownGame, PaysEachTeamWhatItHasGained) {
  Wish("tickets 10 10 10");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), Watch(), !paid.empty(); }, 300);
  EXPECT_EQ(paid, (std::set{red, blue}));
  FinishTurn(false);
}
