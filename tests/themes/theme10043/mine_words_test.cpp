// The wheel's prizes, and blocks of gold that show what they pay.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10043/gold_blocks.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "total_steps.h"
#include "ui/coins/coins.h"

struct MineWords_10043 : MachineFixture {
  MineWords_10043() : MachineFixture("1043") {}
};

TEST_F(MineWords_10043, TheWheelNamesWhatItBrings) {
  for (const auto& [wish, words] : {std::pair("wheel 22", "MINOR JACKPOT!"), {"wheel 25", "GOLD RESPINS!"}}) {
    SCOPED_TRACE(wish);
    ScreenLog wheel{"YouWin"};
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return PressThere("wheelButton"), game.Sees("WheelWin"); });
    FinishTurn(false);
    game.Wait(1);
    EXPECT_EQ(wheel.ReadNew(), std::string("-\n") + words + "\n-\n");
  }
}

TEST_F(MineWords_10043, TheWheelStopsOnTheCoinsThatItPays) {
  for (const int bets : {10, 20, 50}) {
    SCOPED_TRACE(bets);
    Wish("wheel " + std::to_string(3000 + bets * 10));
    game.Tap("ButtonSpin");
    AdvanceUntil("wheelButton");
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

TEST_F(MineWords_10043, CarrotsFillTheCartUntilTheWheelEmptiesIt) {
  Wish("cart 0");  // empties the cart, which may already have carrots
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Wait(2);
  for (const auto& [wish, cart] : {std::pair("cart 1", "... | -\nx.. | -\n"),
                                   {"cart 2", "x.. | -\nxx. | -\n"},
                                   {"wheel 3200", "xx. | -\nxxx | glow\n... | glow\n... | -\n"}}) {
    SCOPED_TRACE(wish);
    ScreenLog loads{"Cart/Load{}", "CartGlow"};
    TotalSteps total;
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return PressThere("wheelButton"), IsIdle(); });
    game.Wait(2);
    EXPECT_EQ(loads.ReadNew(), cart);
    Sums told;
    told.Join(Model<ISlotGameModel>()->MainGame->baseWin);
    if (wish == std::string("wheel 3200")) told.Join(Model<ISlotGameModel>()->BonusGame->bet * 20);
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
  }
}

TEST_F(MineWords_10043, EachBlockSaysWhatItIsWorth) {
  for (const char* const wish : {"respin", "wheel 25"}) {
    SCOPED_TRACE(wish);
    std::map<Cell, std::string> seen, told;
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] {
      PressThere("wheelButton");
      if (!game.Sees("Board2")) return IsIdle();
      seen.clear();
      const StickyCells& held = game.Find("Board2").GetBelow<CellBoard>()->Held();
      for (const auto& [at, symbol] : held.All())
        if (const Node* const gold = held.At(at)) seen[at] = Shown::Words(*gold, "Amount");
      return false;
    });
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const Grid last = GridsOf(OwnMessage<Slot2::TDezov2BonusGame>(bonus)->themeReSpin).back();
    for (const GoldBlock& block : GoldBlocks(Transposed(last)))
      told[block.at] = Coins::TransSymbolValue(bonus->bet * block.tenths / 10, 3);
    EXPECT_EQ(seen, told);
  }
}
