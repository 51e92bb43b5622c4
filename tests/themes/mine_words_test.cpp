// The mine's wheel stops on what it pays, and each piece of gold says what it has melted into.

#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/held_cells.h"
#include "slot/board/spin_result.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "story.h"
#include "ui/coins/coins.h"

struct MineWords : Spins {
  MineWords() : Spins("1043") {}
};

TEST_F(MineWords, TheWheelNamesItsJackpotAndItsGoldBringsFiveRespins) {
  for (const auto& [wish, words, respins] :
       {std::tuple("wheel 22", "MINOR JACKPOT!", "-\n"),
        {"wheel 25", "GOLD RESPINS!",
         "-\n5 SPINS LEFT\n4 SPINS LEFT\n3 SPINS LEFT\n2 SPINS LEFT\n1 SPIN LEFT\nLAST SPIN\n-\n"}}) {
    SCOPED_TRACE(wish);
    Story wheel{"YouWin"}, spins{"TextRespins"};
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Until([&] { return PressOn(), PressThere("wheelButton"), game.Sees("WheelWin"); }, 60);
    FinishTurn(false);
    game.Wait(1);
    EXPECT_EQ(wheel.Told(), std::string("-\n") + words + "\n-\n");
    EXPECT_EQ(spins.Told(), respins);
  }
}

TEST_F(MineWords, TheWheelStopsOnTheCoinsThatItPays) {
  for (const int bets : {10, 20, 50}) {
    SCOPED_TRACE(bets);
    Wish("wheel " + std::to_string(3000 + bets * 10));
    game.Tap("ButtonSpin");
    game.Until([&] { return PressOn(), game.Sees("wheelButton"); }, 60);
    game.Tap("wheelButton");
    game.Until("WheelWin", 60);
    const std::string won = Coins::TransSymbolValue(Model<ISlotGameModel>()->BonusGame->bet * bets, 3);
    EXPECT_EQ(game.Text("YouWin"), "YOU WIN " + won);
    std::string atTop;
    float highest = -1e9F;
    for (const Text* const text : game.Find("WheelFace").GetAllBelow<Text>())
      if (const float y = text->node->Position().y; y > highest) highest = y, atTop = text->GetText();
    EXPECT_EQ(atTop, won);
    FinishTurn(false);
  }
}
