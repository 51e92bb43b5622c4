// Tests a bonus in which coins stay on the reels, and free games in which special symbols turn into other symbols.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/bonus_coins.h"
#include "screen_log.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct PeacockWords_10058 : MachineFixture {
  PeacockWords_10058() : MachineFixture("1058") {}
};

TEST_F(PeacockWords_10058, CoinsAreCountedAsTheyLandAndSayTheirWorth) {
  Wish("bonus 6 2 0 1");
  game.Tap("ButtonSpin");
  TextSteps counted;
  AdvanceUntil([&] {
    const bool isSeen = game.Sees("TextHeld");
    if (isSeen) Add(counted, game.Text("TextHeld"));
    return !counted.empty() && !isSeen;
  });
  EXPECT_THAT(counted, testing::ElementsAre("6 OF 15 COINS", "7 OF 15 COINS", "8 OF 15 COINS", "9 OF 15 COINS"));
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const Grid last = GridsOf(OwnMessage<Slot2::TVuriveVazevarBonusGame>(bonus)->themeRespin).back();
  const StickyCells& held = game.Find("Board2").GetBelow<CellBoard>()->Held();
  EXPECT_EQ(held.All().size(), 9U);
  for (const auto& [at, symbol] : held.All())
    if (const int bets = BonusCoinOf(last[std::size_t(at.x)][std::size_t(at.y)]).bets; bets > 0)
      EXPECT_EQ(held.At(at)->FindDeep("Amount")->Get<Text>()->GetText(), Coins::TransSymbolValue(bonus->bet * bets, 3));
}

TEST_F(PeacockWords_10058, AllDoorsOpenIntoTheSameSymbol) {
  constexpr int kDoor = 31, kSymbolBehind = 5;
  Wish("free game\nspecial 5 3\nnothing\n");
  game.Tap("ButtonSpin");
  std::set<Cell> doors;
  AdvanceUntil([&] {
    const auto free = Model<ISlotGameModel>()->FreeGame;
    if (!free || !free->wheel || OwnMessage<Slot2::TVuriveVazevarFreeGame>(free)->specialSymbol != kSymbolBehind)
      return false;
    for (int x = 0; x < int(free->wheel->reels.size()); ++x)
      for (int y = 0; y < 3; ++y)
        if (free->wheel->reels[std::size_t(x)]->symbols[std::size_t(y)] == kDoor) doors.insert({x, y});
    return !doors.empty() && std::ranges::all_of(doors, [](Cell at) {
      return SlotGame::instance->GetResultSymbol(at.x, at.y).SymbolId == kSymbolBehind;
    });
  });
  EXPECT_EQ(doors.size(), 3U);
}

// A full board wins the jackpot GRAND, which is paid before the coins.
TEST_F(PeacockWords_10058, AFullBoardIsPaidCoinByCoin) {
  Wish("bonus 14 0 1");
  ScreenLog story{"TextHeld", "TextRespins", "LastCell", "TextBox", "BonusRays"};
  game.Tap("ButtonSpin");
  AdvanceUntil("TextHeld");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  std::string told =
      "- | - | - | - | -\n"
      "14 OF 15 COINS | 3 SPINS LEFT | glow | - | -\n"
      "14 OF 15 COINS | 2 SPINS LEFT | glow | - | -\n"
      "14 OF 15 COINS | 1 SPIN LEFT | glow | - | -\n"
      "FULL BOARD! | - | - | - | -\n";
  std::int64_t inside = 0;
  std::string now;
  const auto take = [&](std::int64_t coins) {
    now = "- | - | - | " + CoinsOnScreen(inside += coins) + " | ";
    told += now + "-\n";
  };
  JackpotWins wins(bonus->jpWin);
  take(wins.Next(3)->jpWin);
  const Grid last = GridsOf(OwnMessage<Slot2::TVuriveVazevarBonusGame>(bonus)->themeRespin).back();
  for (const std::vector<int>& reel : last)
    for (const int symbol : reel) {
      const BonusCoin coin = BonusCoinOf(symbol);
      take(coin.jackpot < 0 ? bonus->bet * coin.bets : *wins.Next(coin.jackpot)->jpWin);
    }
  told += now + "rays_gold\n" + now + "-\n- | - | - | - | -\n";
  FinishTurn(false);
  game.Wait(1);
  EXPECT_EQ(story.ReadNew(), told);
}

// Each press skips only one step: the coins' dance, their flights, or the total that counts up.
TEST_F(PeacockWords_10058, EachPressOnItsButtonSkipsOneStepOfThePayment) {
  constexpr double kMaxWait = 3;  // in seconds; without a press, a step takes ten seconds or more
  Wish("bonus 6 2 0 0");
  game.Tap("ButtonSpin");
  AdvanceUntil("reSpinCollectButton");
  EXPECT_FALSE(game.Sees("TextBox"));
  game.Tap("reSpinCollectButton");
  EXPECT_FALSE(game.Sees("reSpinCollectButton"));
  game.Until("reSpinCollectButton", kMaxWait);
  const std::string all = CoinsOnScreen(Model<ISlotGameModel>()->BonusGame->bonusWin);
  EXPECT_NE(game.Text("TextBox"), all);
  game.Tap("reSpinCollectButton");
  game.Until([&] { return game.Text("TextBox") == all; }, kMaxWait);
  game.Until("BonusRays", kMaxWait);
  game.Tap("reSpinCollectButton");
  game.Until([&] { return !game.Sees("BonusRays"); }, kMaxWait);
}
