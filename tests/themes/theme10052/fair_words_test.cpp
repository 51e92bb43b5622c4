// Free games in which a bar below each column collects coins, and pays them at the end.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10052/balloon_fair.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct FairWords_10052 : MachineFixture {
  FairWords_10052() : MachineFixture("1052") {}
};

TEST_F(FairWords_10052, TheWheelMultipliesWhatTheBarsHold) {
  Wish("burst 1\nland 3020\nturn 303\n");
  game.Tap("ButtonSpin");
  std::string before, after;
  int column = -1;
  bool isOnWheel = false;
  std::int64_t bet = 0;
  const auto amount = [&](int bar) {
    const std::string name = "Bar" + std::to_string(bar) + "/Amount";
    return game.Sees(name) ? game.Text(name) : "";
  };
  AdvanceUntil([&] {
    if (!Model<ISlotGameModel>()->HasFreeGame) return false;
    bet = Model<ISlotGameModel>()->FreeGame->bet;
    for (int bar = 0; column < 0 && bar < 5; ++bar)
      if (!amount(bar).empty()) column = bar, before = amount(bar);
    if (column >= 0 && amount(column) != before) after = amount(column), isOnWheel = game.Sees("WheelTitle");
    return !after.empty();
  });
  EXPECT_EQ(before, Coins::TransSymbolValue(bet * 2, 3));
  EXPECT_EQ(after, Coins::TransSymbolValue(bet * 6, 3));
  EXPECT_TRUE(isOnWheel) << "the bars grow while the wheel names their multiplier";
  // Waits for the end of the free games. `bigPrize` alone isn't enough, as any big win shows it.
  AdvanceUntil([&] { return game.Sees("Settlement") && game.Sees("bigPrize"); });
  for (int bar = 0; bar < 5; ++bar) {
    EXPECT_EQ(amount(bar), "") << bar;
    EXPECT_FALSE(game.Sees("Bar" + std::to_string(bar) + "/Level1")) << bar;
  }
}

TEST_F(FairWords_10052, ThreeSignsSayWhatCoinsAreWorth) {
  constexpr int kOnlyWorth = 1000;  // the last three digits of a coin's number are its value, in tenths of the bet
  Wish("burst 1");
  game.Tap("ButtonSpin");
  AdvanceUntil("BoosterText2");
  const auto own = OwnMessage<Slot2::TFuDaiFreeGame>(Model<ISlotGameModel>()->FreeGame);
  for (std::size_t sign = 0; sign < 3; ++sign) {
    float least = 0, most = 0;
    std::sscanf(game.Text("BoosterText" + std::to_string(sign)).c_str(), "%fX - %fX", &least, &most);
    EXPECT_EQ(std::lround(least * 10), own->coinScope.at(2 * sign) % kOnlyWorth) << sign;
    EXPECT_EQ(std::lround(most * 10), own->coinScope.at(2 * sign + 1) % kOnlyWorth) << sign;
  }
}

TEST_F(FairWords_10052, TheWheelSaysWhatEachTurnBringsAndHowManyGamesThereAre) {
  for (const auto& [wish, told] :
       {std::pair("wheel 2051 2 2061 0",
                  "+1 FREE GAME!\n+1 FREE GAME SO FAR\nMORE COINS!\n+1 FREE GAME SO FAR\n1 COIN FOR THE BARS!\n"
                  "+1 FREE GAME SO FAR\n"),
        {"wheel 1 0", "MORE ROWS!\nSPIN AGAIN!\n"}}) {
    SCOPED_TRACE(wish);
    ScreenLog story{"WheelTitle"};
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return PressThere("WheelButton"), game.Sees("Bars") && !game.Sees("WheelTitle"); });
    game.Wait(1);
    EXPECT_EQ(story.ReadNew(), std::string("-\nSPIN THE WHEEL!\n") + told + "LET'S START!\n-\n");
    FinishTurn(false);
  }
}

TEST_F(FairWords_10052, TheDialogShowsWhichBalloonsHaveBurstAndCountsTheWheelsGames) {
  const std::string first = std::to_string(BalloonFair::kFirstSpins),
                    next = std::to_string(BalloonFair::kFirstSpins + 1);
  for (const auto& [wish, told] : {std::pair("burst 1", "x.. | " + first + "\n"),
                                   {"wheel 2 2051 0", ".x. | " + first + "\n.x. | " + next + "\n"}}) {
    SCOPED_TRACE(wish);
    ScreenLog story{"UIFreeInDialog_10052/Color{}", "UIFreeInDialog_10052/TextFreeTimes"};
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return PressThere("WheelButton"), game.Sees("UIFreeInDialog_10052"); });
    FinishTurn(false);
    EXPECT_THAT(story.ReadNew(), testing::StartsWith("- | -\n" + told));
  }
}

TEST_F(FairWords_10052, ACoinHidesItsWorthUntilItFallsIntoItsBar) {
  Wish("burst 1\nland 3020 3030 3010");
  game.Tap("ButtonSpin");
  const auto slot = Model<ISlotGameModel>();
  TextSteps seen, expected;  // successive texts of all coins
  AdvanceUntil([&] {
    const SlotGame& board = *SlotGame::instance;
    if (!slot->HasFreeGame || *slot->FreeGame->freeSpins == *slot->FreeGame->totalFreeSpins || board.InSpin)
      return false;
    std::vector<std::string> worths;
    std::string now;
    const auto& columns = board.gameResult.FinalValues;
    for (int x = 0; x < int(columns.size()); ++x)
      for (int y = 0; y < int(columns[std::size_t(x)].size()); ++y) {
        const int symbol = columns[std::size_t(x)][std::size_t(y)];
        if (!BalloonFair::IsValue(symbol)) continue;
        worths.push_back(Coins::TransSymbolValue(slot->FreeGame->bet * BalloonFair::NumberOf(symbol) / 10, 3));
        now += Shown::Words(*board.GetCell(x, y), "Words") + "|";
      }
    Add(seen, now);
    expected.clear();
    for (std::size_t open = 0; open <= worths.size(); ++open) {
      std::string& step = expected.emplace_back();
      for (std::size_t i = 0; i < worths.size(); ++i) step += (i < open ? worths[i] : "") + "|";
    }
    return seen.back() == expected.back();
  });
  EXPECT_EQ(seen, expected);
}

// After each free game, the bars below the columns must show what the server has sent.
TEST_F(FairWords_10052, EachBarShowsItsCoinsAndHowNearItsNextLevelIs) {
  const auto seen = [&] {
    std::vector<std::string> bars;
    for (int i = 0; i < 5; ++i) {
      const std::string bar = "Bar" + std::to_string(i) + "/";
      std::string& now = bars.emplace_back();
      for (const char* const part : {"Level0", "Level1", "Level2", "Pip0", "Pip1"})
        now += game.Sees(bar + part) ? 'x' : '.';
      if (game.Sees(bar + "Amount")) now += game.Text(bar + "Amount");
    }
    return bars;
  };
  Wish("burst 7\nland 7010 3020 3020\nland 3020 3020 3020\nland 3020 3020");
  game.Tap("ButtonSpin");
  msg::Sub<Slot2::TFreeGame> last;
  std::vector<std::string> told;
  std::set<std::string> all;
  AdvanceUntil([&] {
    const auto now = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
    if (!now || now.get() == last.get()) return IsIdle();
    if (last) EXPECT_EQ(seen(), told);
    last = now, told.clear();
    const auto own = OwnMessage<Slot2::TFuDaiFreeGame>(now);
    for (std::size_t i = 0; i < own->reelCollect.size(); ++i) {
      const BalloonFair::Column column{.coins = own->reelCollect[i], .tenths = own->reelTotalMulti[i]};
      std::string bar = ".....";
      bar[std::size_t(column.Level())] = 'x';
      for (int pip = 0; pip < column.Pips() && column.Level() < 2; ++pip) bar[std::size_t(3 + pip)] = 'x';
      all.insert(bar);
      told.push_back(bar + (column.tenths > 0 ? Coins::TransSymbolValue(now->bet * column.tenths / 10, 3) : ""));
    }
    return false;
  });
  EXPECT_GT(all.size(), 3U);
}

// At the end of the free games, the amounts in the bars below the columns are added to the total one by one.
TEST_F(FairWords_10052, BarsArePaidFromLeftToRightAndThenStandEmpty) {
  const std::int64_t before = ServerValue();
  Wish("burst 2\nland 3020 4030 3010 5050 3020 4010\nlast");
  ScreenLog story{"Settlement/ResultText", "Bar0/Amount", "Bar1/Amount", "Bar2/Amount", "Bar3/Amount", "Bar4/Amount"};
  game.Tap("ButtonSpin");
  FinishTurn(false);
  const auto free = Model<ISlotGameModel>()->FreeGame;
  const std::vector<int> tenths = OwnMessage<Slot2::TFuDaiFreeGame>(free)->reelTotalMulti;
  std::int64_t won = ServerValue() - before + free->bet;
  for (const int bar : tenths) won -= free->bet * bar / 10;
  std::string told;
  for (std::size_t paid = 0; paid <= tenths.size(); ++paid) {
    if (paid > 0 && tenths[paid - 1] == 0) continue;
    if (paid > 0) won += free->bet * tenths[paid - 1] / 10;
    told += CoinsOnScreen(won);
    for (std::size_t bar = 0; bar < tenths.size(); ++bar)
      told += " | " + (bar < paid || tenths[bar] == 0 ? "" : Coins::TransSymbolValue(free->bet * tenths[bar] / 10, 3));
    told += "\n";
  }
  EXPECT_THAT(story.ReadNew(), testing::HasSubstr("\n" + told));
}

TEST_F(FairWords_10052, GreenCoinsOpenRowsAndPurpleOnesAddSpins) {
  Wish("burst 4\nland 6002 8003\nland 6001 8001 8001\nland 6003\nlast");
  game.Tap("ButtonSpin");
  TextSteps spins;
  std::vector<long> rows;  // successive numbers of open rows
  float high = 0;
  AdvanceUntil([&] {
    if (!game.Sees("Frame/Booster")) return !rows.empty();
    const std::string counter = game.Sees("TextFreeGame") ? game.Text("TextFreeGame") : "";
    if (const auto slash = counter.find("/ "); slash != counter.npos) Add(spins, counter.substr(slash + 2));
    const Node& frame = *game.Find("Frame/Booster").Parent();
    const float now = frame.Size().y;
    const long open = std::lround((now - 24) / float(SlotGame::instance->SymbolSize));
    if (now == high && (rows.empty() || rows.back() != open)) rows.push_back(open);
    high = now;
    return false;
  });
  EXPECT_EQ(spins, (TextSteps{"8", "11", "12", "13"}));
  EXPECT_EQ(rows, (std::vector<long>{4, 6, 7, 10}));
}

TEST_F(FairWords_10052, TheFreeGamesWheelSaysWhatItBrings) {
  Wish("burst 2\nturn 302\nturn 305\nturn 100\nlast");
  ScreenLog story{"WheelTitle"};
  game.Tap("ButtonSpin");
  FinishTurn(false);
  EXPECT_EQ(story.ReadNew(),
            "-\nGOOD LUCK!\nALL BARS X2!\n-\nGOOD LUCK!\nALL BARS X5!\n-\nGOOD LUCK!\nBOOST: RICHER COINS!\n-\n");
}

TEST_F(FairWords_10052, BalloonsAndTheRingFollowTheServer) {
  constexpr std::size_t kPlaces[] = {0, 2, 1};  // index of each balloon in the server's list
  const auto lamps = [&] {
    int lit = 0;
    for (int i = 0; i < 12; ++i) lit += game.Sees("Ring/Lamp" + std::to_string(i));
    return lit;
  };
  std::map<int, std::set<long>> sizes;  // sizes of the balloons at each level
  const auto look = [&] {
    const auto told = OwnMessage<Slot2::TFuDaiThemeInfo>(Model<ISlotGameModel>()->MainGame)->collectLevel;
    for (std::size_t i = 0; i < 3; ++i)
      sizes[told[kPlaces[i]]].insert(
          std::lround(100 * game.Find("Balloon" + std::to_string(i)).FindDeep("Seat")->scale.x));
    EXPECT_EQ(lamps(), told[3]);
  };
  for (const char* const wish : {"ring 7", "burst 7", "coins 6", "coins 6 8"}) {
    SCOPED_TRACE(wish);
    PlayTurn(wish);
    game.Wait(3);
    look();
  }
  ASSERT_EQ(sizes.size(), 3U);
  for (const auto& [level, all] : sizes) EXPECT_EQ(all.size(), 1U) << level;
  EXPECT_LT(*sizes[0].begin(), *sizes[1].begin());
  EXPECT_LT(*sizes[1].begin(), *sizes[2].begin());
  Wish("wheel 1 0");
  game.Tap("ButtonSpin");
  game.Until([&] { return lamps() == 12; }, 60);
  game.Until("WheelTitle");
  game.Until([&] { return lamps() == 0; });
}

TEST_F(FairWords_10052, StopEndsTheLastEffectButNotTheCountBeforeIt) {
  Wish("burst 5\nland 3020\nlast");
  game.Tap("ButtonSpin");
  AdvanceUntil("ResultText");
  game.Tap("ButtonStop");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("bigPrize"));
  game.Until("bigPrize");
  game.Tap("ButtonStop");
  game.Gone("bigPrize", 1);
  FinishTurn(false);
}
