// Quick hits are symbols: the more of them land, the more they pay. Scatters of three colours fill three meters.

#include "api/bets.h"
#include "api/free_games.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10057/quick_hits.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

struct QuickWords_10057 : MachineFixture {
  QuickWords_10057() : MachineFixture("1057") {}
  static bool IsLit(const Node& cell) {
    const Color color = const_cast<Node&>(cell).Get<Image>()->color;
    return std::max({color.r, color.g, color.b}) > 0.5F;
  }
  int Lit(int colour) const {
    int lit = 0;
    for (const Node* const cell : game.Find("Meter" + std::to_string(colour)).FindDeep("Cells")->Children())
      lit += IsLit(*cell);
    return lit;
  }
};

TEST_F(QuickWords_10057, TheirNumberDecidesThePrize) {
  for (const int hits : {5, 7, 10}) {
    SCOPED_TRACE(hits);
    const std::string number = std::to_string(hits);
    Wish("quick " + number);
    game.Tap("ButtonSpin");
    game.Until("UIQuickDialog_10057", 60);
    for (int other = 5; other <= 12; ++other)
      EXPECT_EQ(game.Sees("PrizeGlow" + std::to_string(other)), other == hits) << other;
    EXPECT_EQ(game.Text("UIQuickDialog_10057/CollectTitle"), number + " QUICK HITS");

    // The total first grows by the prize for the number of QUICK HITS symbols, and then by the coins printed on each
    // symbol.
    const auto slot = Model<ISlotGameModel>();
    const auto own = OwnMessage<Slot2::TDider777ThemeInfo>(slot->MainGame);
    const std::int64_t bet = System<IBetSystem>()->GetCurBet();
    std::vector<std::int64_t> totals = {0}, told = {0, bet * (own->quickHitList[std::size_t(hits - 3)] % 1000) / 10};
    for (const auto& reel : slot->MainGame->wheel->reels)
      for (const int symbol : reel->symbols)
        if (const std::int64_t coins = QuickHits::CoinsOf(symbol, bet); coins > 0) told.push_back(told.back() + coins);
    const auto isPaid = [&] {
      PressOn();
      if (const std::int64_t now = slot->GetTotalWin(); now != totals.back()) totals.push_back(now);
      return totals.size() == told.size() || IsIdle();
    };
    game.Until(isPaid, 120);
    EXPECT_EQ(totals, told);
    FinishTurn(false);
  }
}

TEST_F(QuickWords_10057, ScattersFillTheMeterOfTheirColour) {
  Wish("free 7");  // free games of all three colours, which empty all meters
  game.Tap("ButtonSpin");
  FinishTurn(false);
  for (int colour = 0; colour < 3; ++colour) {
    PlayTurn("scatter " + std::to_string(colour + 1) + " 2");
    game.Wait(3);
    const auto own = OwnMessage<Slot2::TDider777ThemeInfo>(Model<ISlotGameModel>()->MainGame);
    EXPECT_GT(own->threeLightAddNum[std::size_t(colour)], 0) << colour;
    EXPECT_EQ(Lit(0), own->leftCollectLevel);
    EXPECT_EQ(Lit(1), own->midCollectLevel);
    EXPECT_EQ(Lit(2), own->rightCollectLevel);
  }
}

TEST_F(QuickWords_10057, TheDialogAndTheSignsNameWhatEachColourBrings) {
  const auto shown = [&](const std::string& name) {
    std::string colours;
    for (int colour = 0; colour < 3; ++colour) colours += game.Sees(name + std::to_string(colour)) ? 'x' : '.';
    return colours;
  };
  for (const int type : {1, 3, 6}) {
    SCOPED_TRACE(type);
    std::string colours;
    for (int colour = 0; colour < 3; ++colour) colours += QuickHits::Has(type, colour) ? 'x' : '.';
    Wish("free " + std::to_string(type));
    game.Tap("ButtonSpin");
    std::string full = "...";  // meters whose last lamp was lit: "x.x"
    int lit[3] = {};           // lamps of each meter, as last seen
    // Waits for the dialog of the free games. Another dialog may come first, and AdvanceUntil closes it.
    AdvanceUntil([&] {
      for (int colour = 0; colour < 3 && game.Sees("Meters"); ++colour) {
        lit[colour] = Lit(colour);
        if (IsLit(*game.Find("Meter" + std::to_string(colour)).FindDeep("Cells")->Children().back()))
          full[std::size_t(colour)] = 'x';
      }
      return game.Sees("UIFGDialog_10057");
    });
    EXPECT_EQ(full, colours);
    for (int colour = 0; colour < 3; ++colour)
      if (full[std::size_t(colour)] == 'x') EXPECT_EQ(lit[colour], 0) << colour;
    EXPECT_EQ(shown("UIFGDialog_10057/Brings"), colours);
    AdvanceUntil([&] { return game.Sees("TextFreeGame") && !game.Sees("UIFGDialog_10057"); });
    game.Wait(1);
    // Red free games have a taller board, with other signs for the colours.
    EXPECT_EQ(shown(QuickHits::Has(type, QuickHits::Red) ? "FreeSign" : "FreeTip"), colours);
    FinishTurn(false);
  }
  Wish("free 7 1");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIFGDialog_10057");
  game.Expect("UIFGDialog_10057/StartTitle", "SUPER GAMES");
}

TEST_F(QuickWords_10057, BlueThrowsQuickHitsWhereTheServerSays) {
  using Hits = std::map<Cell, std::string>;
  Wish("free 2\ndrop 4\n");
  game.Tap("ButtonSpin");
  Hits thrown, told;
  AdvanceUntil([&] {
    const auto& now = SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter3).allSymbol;
    for (const auto& [at, hit] : now)
      if (hit) thrown[at] = Shown::Is(*hit, "Plate") ? Shown::Words(*hit, "Amount") : "";
    return now.empty() && !thrown.empty();
  });
  const auto free = Model<ISlotGameModel>()->FreeGame;
  const auto own = OwnMessage<Slot2::TDider777FreeGame>(free);
  for (const auto& hit : own->addQuickSc) {
    // the coins printed on the symbol; 0: none
    const std::int64_t coins = QuickHits::CoinsOf(hit->value, free->bet);
    told[{hit->pos->x, hit->pos->y}] = coins > 0 ? Coins::TransSymbolValue(coins, 3) : "";
  }
  EXPECT_EQ(told.size(), 4U);
  EXPECT_EQ(thrown, told);
}

TEST_F(QuickWords_10057, StopCountsTheOtherPlusesAtOnce) {
  Wish("free 1\nplus 4\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIFGDialog_10057");
  game.Tap("UIFGDialog_10057/ButtonCollect");
  const int spins = Model<ISlotGameModel>()->FreeGame->totalFreeSpins;
  const auto counted = Model<IFreeGameModel>();
  game.Until([&] { return counted->TotalTimes == spins + 1; }, 60);
  game.Tap("ButtonStop");
  game.Wait(0.3);
  EXPECT_EQ(counted->TotalTimes, spins + 4);
}
