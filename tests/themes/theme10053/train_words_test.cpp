// Tests of a train that gathers coins, and of framed cells in free games.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1053.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10053/train_coins.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using namespace TrainCoins;

struct TrainWords_10053 : MachineFixture {
  TrainWords_10053() : MachineFixture("1053") {}
  static std::string AmountOn(const Node& coin) { return coin.FindDeep("Amount")->Get<Text>()->GetText(); }
  static std::string Short(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }
  using Cells = std::set<Cell>;
  Cells Framed() const {
    Cells framed;
    for (const Node* const frame : game.Find("Frames").Children())
      for (int x = 0; x < 5; ++x)
        for (int y = 0; y < 3; ++y) {
          const Vec3 away = SlotGame::instance->GetCell(x, y)->Position() - frame->Position();
          if (frame->ActiveSelf() && std::hypot(away.x, away.y) < 5) framed.insert({x, y});
        }
    return framed;
  }
};

TEST_F(TrainWords_10053, CoinsSayWhatTheyBringAndTheTrainWhatItHasGathered) {
  Wish("small 3");
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10053", 60);
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = OwnMessage<Slot2::TTrainBonusGame>(bonus);
  const std::vector<Grid> boards = GridsOf(own->themeRespin);
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 3; ++y)
      if (const int coin = boards.front()[std::size_t(x)][std::size_t(y)]; coin != 0) {
        EXPECT_EQ(SlotGame::instance->GetResultSymbol(x, y).SymbolId, coin) << x << ' ' << y;
        if (coin < kTrain)
          EXPECT_EQ(AmountOn(*SlotGame::instance->GetCell(x, y)), Short(bonus->bet * TenthsOf(coin) / 10));
      }
  // The sum grows coin by coin.
  std::int64_t tenths = 0;
  TextSteps sums, gathered;
  for (const int coin : own->trainRepin.back()->symbols)
    if (coin != 0) Add(sums, Short(bonus->bet * (tenths += coin - kTrain) / 10));
  // Each spin lowers the counter, and each new coin resets it to three.
  TextSteps spins{"3 SPINS LEFT"}, counted;
  for (std::size_t next = 1, left = 3; next < own->trainRepin.size(); ++next) {
    const auto empty = [&](std::size_t ring) { return std::ranges::count(own->trainRepin[ring]->symbols, 0); };
    --left;
    Add(spins, left == 0 ? "LAST SPIN" : std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT"));
    if (empty(next) < empty(next - 1)) Add(spins, "3 SPINS LEFT"), left = 3;
  }
  std::string count, inRing;
  AdvanceUntil([&] {
    if (game.Sees("TextCoinCount")) count = game.Text("TextCoinCount");
    if (game.Sees("TextRingSpins")) Add(counted, game.Text("TextRingSpins"));
    if (game.Sees("TextRingCount")) inRing = game.Text("TextRingCount");
    if (game.Sees("TextRingSum")) Add(gathered, game.Text("TextRingSum"));
    return !gathered.empty() && !game.Sees("TextRingSum");
  });
  EXPECT_EQ(counted, spins);
  EXPECT_EQ(gathered, sums);
  EXPECT_EQ(inRing, std::to_string(8 - std::ranges::count(own->trainRepin.back()->symbols, 0)) + " / 8");
  const StickyCells& held = game.Find("Board2").GetBelow<CellBoard>()->Held();
  EXPECT_EQ(count, std::to_string(held.All().size()) + " / 15");
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 3; ++y)
      if (boards.back()[std::size_t(x)][std::size_t(y)] == kTrain)
        EXPECT_EQ(AmountOn(*held.At({x, y})), Short(bonus->bet * tenths / 10));
}

TEST_F(TrainWords_10053, AllCellsThatStayTurnIntoTheSameSymbol) {
  using Staying = std::pair<int, Cells>;
  // "meter 0" prevents super free games.
  Wish("meter 0\nfree game\nstay 2 5\nstay 1 7\nnothing\n");
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Tap("ButtonSpin");
  std::vector<Staying> told;
  std::set<Staying> seen;
  AdvanceUntil([&] {
    if (!game.Sees("Frames") || !Model<ISlotGameModel>()->FreeGame) return false;
    const auto own = OwnMessage<Slot2::TTrainFreeGame>(Model<ISlotGameModel>()->FreeGame);
    Staying now{own->stickySymbol, {}};
    for (int x = 0; own->stickyPos && x < int(own->stickyPos->reels.size()); ++x)
      for (int y = 0; y < 3; ++y)
        if (own->stickyPos->reels[std::size_t(x)]->symbols[std::size_t(y)] == 1) now.second.insert({x, y});
    if (!now.second.empty() && (told.empty() || told.back() != now)) told.push_back(now);
    const Cells framed = Framed();
    std::set<int> symbols;
    for (const Cell at : framed) symbols.insert(SlotGame::instance->GetResultSymbol(at.x, at.y).SymbolId);
    if (symbols.size() == 1) seen.insert({*symbols.begin(), framed});
    return told.size() > 2;
  });
  EXPECT_EQ(told[0].first, 5);
  EXPECT_EQ(told[1].first, 7);
  EXPECT_EQ(told[1].second.size(), 3U);
  EXPECT_TRUE(seen.contains(told[0]));
  EXPECT_TRUE(seen.contains(told[1]));
}

TEST_F(TrainWords_10053, SuperGamesBeginWithThreeCellsAtOnce) {
  Wish("super");
  game.Tap("ButtonSpin");
  std::vector<std::size_t> counts;
  Cells framed, told;
  AdvanceUntil([&] {
    if (!game.Sees("Frames")) return false;
    if (told.empty()) {
      const auto own = OwnMessage<Slot2::TTrainFreeGame>(Model<ISlotGameModel>()->FreeGame);
      for (int x = 0; x < 5; ++x)
        for (int y = 0; y < 3; ++y)
          if (own->stickyPos->reels[std::size_t(x)]->symbols[std::size_t(y)] == 1) told.insert({x, y});
    }
    framed = Framed();
    if (counts.empty() || counts.back() != framed.size()) counts.push_back(framed.size());
    return framed.size() == told.size();
  });
  EXPECT_EQ(framed, told);
  EXPECT_EQ(counts, (std::vector<std::size_t>{0, 3}));
}

TEST_F(TrainWords_10053, TheLastOpenCellGlows) {
  Wish("link 14");
  game.Tap("ButtonSpin");
  AdvanceUntil("LastCell");
  EXPECT_EQ(game.Text("TextCoinCount"), "14 / 15");
  auto& cells = *game.Find("Board2").GetBelow<CellBoard>();
  const Vec3 glow = game.Find("LastCell").Position();
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 3; ++y) {
      const Vec3 away = cells.PlaceOf({x, y}) - glow;
      EXPECT_EQ(std::hypot(away.x, away.y) < 5, cells.Held().At({x, y}) == nullptr) << x << ' ' << y;
    }
  FinishTurn(false);
  EXPECT_FALSE(game.Sees("LastCell"));
}

TEST_F(TrainWords_10053, ItsButtonsStopTheSmallBoardAndHurryTheCoins) {
  // In seconds. Without the buttons, a spin takes over two seconds, and the payment of each coin one second.
  constexpr double kMinSpinTime = 0.7, kLandTime = 1, kPayTime = 4;
  Wish("small 3");
  game.Tap("ButtonSpin");
  AdvanceUntil("sBonusStopButton");
  const SlotGame& ring = *game.Find("Board4").Get<SlotGame>();
  game.Until([&] { return ring.InSpin; });
  game.Wait(kMinSpinTime);
  game.Tap("sBonusStopButton");
  game.Until([&] { return !ring.InSpin; }, kLandTime);
  game.Gone("sBonusStopButton");
  AdvanceUntil("reSpinCollectButton");
  game.Tap("reSpinCollectButton");
  EXPECT_FALSE(game.Sees("reSpinCollectButton"));
  const std::string all = CoinsOnScreen(Model<ISlotGameModel>()->BonusGame->bonusWin);
  game.Until([&] { return game.Text("TextBox") == all; }, kPayTime);
}
