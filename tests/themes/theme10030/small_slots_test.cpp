// A bonus in which each bonus symbol opens a small slot machine with three symbols.

#include "rules/theme10030/small_slots.h"
#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1030.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "total_steps.h"
#include "ui/coins/coins.h"

struct SmallSlots_10030 : MachineFixture {
  SmallSlots_10030() : MachineFixture("1030") {}
  static constexpr int kColumns = 5;
  std::vector<std::string> counted[kColumns];  // successive texts above each column
  int slots[kColumns] = {};                    // number of small slot machines in each column, from the reply
  bool isRead = false;

  int ColumnAt(float x) const {
    const SlotGame& board = *game.Find("Board0").GetBelow<SlotGame>();
    for (int column = 0; column < kColumns; ++column)
      if (std::abs(board.Reels[std::size_t(column)]->GetCellPos(0).x - x) < 20) return column;
    return -1;
  }
  void Watch() override {
    if (!game.Sees("SmallCounts") || !game.Sees("Board0") || !Model<ISlotGameModel>()->HasBonusGame) return;
    for (int i = 0; i < kColumns; ++i) {
      const std::string name = "TextSmallCount" + std::to_string(i);
      if (!game.Sees(name)) continue;
      if (!std::exchange(isRead, true)) {
        const auto own = OwnMessage<Slot2::DodedBonusGame>(Model<ISlotGameModel>()->BonusGame);
        for (const auto& slot : own->singleSlots) ++slots[slot->innerLists.front()->someInt % kColumns];
      }
      const int column = ColumnAt(game.Find(name).Position().x);
      ASSERT_GE(column, 0);
      const std::string now = game.Text(name);
      EXPECT_EQ(Shown::Picture(*game.Find("SmallCounts").Parent(), "SmallCount" + std::to_string(i)),
                now == "DONE"                  ? "meter_green"
                : now.find(" OF ") != now.npos ? "meter_gold"
                                               : "meter_purple");
      Add(counted[column], now);
    }
  }
};

TEST_F(SmallSlots_10030, EachColumnCountsItsSmallSlots) {
  PlayTurn("slots 11 1002 11");
  ASSERT_TRUE(isRead);
  for (int column = 0; column < kColumns; ++column) {
    SCOPED_TRACE(column);
    std::vector<std::string> turns, expected;
    for (const std::string& words : counted[column])
      if (words.find(" OF ") != std::string::npos) turns.push_back(words);
    for (int slot = 1; slot <= slots[column]; ++slot)
      expected.push_back(std::to_string(slot) + " OF " + std::to_string(slots[column]));
    EXPECT_EQ(turns, expected);
    if (!expected.empty()) EXPECT_EQ(counted[column].back(), "DONE");
  }
}

TEST_F(SmallSlots_10030, TheTableSaysWhatEachSmallSlotPays) {
  const struct {
    const char* wish;
    int row;
  } kCases[] = {{"slots 13 14 15", 0}, {"slots 13 13 13", 1}, {"slots 14 14 14", 2},  {"slots 15 15 15", 3},
                {"slots 11 12 11", 4}, {"slots 12 12 12", 5}, {"slots 11 1002 11", 6}};
  for (const auto& [wish, row] : kCases) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil("SmallTable");
    const auto own = OwnMessage<Slot2::DodedBonusGame>(Model<ISlotGameModel>()->BonusGame);
    const std::int64_t paid = own->singleSlots.front()->innerLists.front()->someLong;
    EXPECT_GT(paid, 0);
    EXPECT_EQ(game.Text("TextSmallPay" + std::to_string(row)), Coins::TransSymbolValue(paid, 3));
    FinishTurn(false);
    EXPECT_FALSE(game.Sees("SmallTable"));
  }
}

TEST_F(SmallSlots_10030, EachFreeGameLightsALampAndTheNinthPutsThemOut) {
  const auto play = [this](const std::string& wish) {
    SCOPED_TRACE(wish);
    PlayTurn(wish);
    game.Wait(1);
  };
  // Lamps count the wins of free games. Super free games turn all lamps off.
  play("super");
  ScreenLog lamps{"Bank/Lamp{}"};
  play("free game"), play("free game"), play("super");
  EXPECT_EQ(lamps.ReadNew(),
            ".........\nx........\n.........\nx........\nxx.......\n.........\nxx.......\nxxxxxxxxx\n.........\n");
}

TEST_F(SmallSlots_10030, PayOneAfterTheOther) {
  for (const char* const wish : {"slots 13 14 15", "slots 1003 1003 1003"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    TotalSteps total;
    ScreenLog places{"SmallSlot", "JpBonus", "Bank/Off{}"};
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(1);
    const auto slot = Model<ISlotGameModel>();
    Sums told;
    told.Join(slot->MainGame->baseWin);
    auto jackpot = slot->BonusGame->jpWin.begin();
    const auto own = OwnMessage<Slot2::DodedBonusGame>(slot->BonusGame);
    for (const auto& one : own->singleSlots) {
      const Slot2::InnerList& small = *one->innerLists.front();
      told.Join(IsJackpot(SmallWinOf(small.someList)) ? *(*jackpot++)->jpWin : *small.someLong);
    }
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
  }
}

TEST_F(SmallSlots_10030, AreCelebratedBeforeTheFreeGamesOfTheSameSpin) {
  Wish("both 11 1002 11\nnothing");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIBonusEndDialog_10030");
  bool areCelebrated = false;
  AdvanceUntil([&] {
    areCelebrated = areCelebrated || game.Sees("UIBigWin");
    return game.Sees("UIFreeStartDialog_10030");
  });
  EXPECT_TRUE(areCelebrated);
  FinishTurn();
}

TEST_F(SmallSlots_10030, RapidSymbolsPayCoinsAndFromFiveOnAMarkedJackpot) {
  for (const auto& [rapids, marked] : {std::pair(3, ""), {4, ""}, {5, "x....\n.....\n"}, {7, "..x..\n.....\n"}}) {
    SCOPED_TRACE(rapids);
    TotalSteps total;
    ScreenLog marks{"RapidMark{}"};
    do {  // repeats the spin if a bonus was won, too
      total.ReadNew(), marks.ReadNew();
      PlayTurn("rapid " + std::to_string(rapids));
      game.Wait(1);
    } while (Model<ISlotGameModel>()->BonusGame->bet > 0);
    const auto won = Model<ISlotGameModel>()->MainGame;
    Sums told;
    told.Join(rapids < 5 ? Model<ISlotGameModel>()->LastBet * (rapids - 2) : *won->jpWin.front()->jpWin),
        told.Join(won->baseWin);
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
    EXPECT_EQ(marks.ReadNew(), marked);
  }
}

TEST_F(SmallSlots_10030, ScattersPayBeforeTheirGames) {
  Wish("free game");
  TotalSteps total;
  game.Tap("ButtonSpin");
  game.Until("TextFreeTimes", 60);
  const auto won = Model<ISlotGameModel>()->MainGame;
  std::ptrdiff_t scatters = 0;
  for (const auto& reel : won->wheel->reels) scatters += std::ranges::count(reel->symbols, 2001);
  Sums told;
  told.Join(won->baseWin), told.Join(Model<ISlotGameModel>()->LastBet * (scatters == 3 ? 1 : scatters == 4 ? 2 : 5));
  EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
  FinishTurn(false);
}

TEST_F(SmallSlots_10030, GoBackIntoTheirSymbols) {
  Wish("slots 13 14 15");
  game.Tap("ButtonSpin");
  std::vector<Cell> seen, told;
  std::optional<Vec3> last;
  AdvanceUntil([&] {
    if (game.Sees("SmallSlot")) {
      last = game.Find("SmallSlot").Position();
    } else if (const auto at = std::exchange(last, {})) {
      const SlotGame& board = *game.Find("Board0").GetBelow<SlotGame>();
      for (int x = 0; x < kColumns; ++x)
        for (int y = 0; y < board.RowCount; ++y)
          if ((board.Reels[std::size_t(x)]->GetCellPos(y) - *at).Length() < 50) seen.push_back({x, y});
    }
    return IsIdle();
  });
  const auto own = OwnMessage<Slot2::DodedBonusGame>(Model<ISlotGameModel>()->BonusGame);
  for (const auto& slot : own->singleSlots) {
    const int at = slot->innerLists.front()->someInt;
    told.push_back({at % kColumns, at / kColumns});
  }
  EXPECT_EQ(seen, told);
}
