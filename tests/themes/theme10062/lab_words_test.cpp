// A list of prizes above the reels. Flasks on the reels win prizes from this list.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10062/zombie_lab.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct LabWords_10062 : MachineFixture {
  LabWords_10062() : MachineFixture("1062") {}
  static std::vector<std::string> Taken() {
    std::vector<std::string> words;
    for (const Text* const text : UIKit::Root().node->GetAllBelow<Text>())
      if (text->node->name == "TakenCoins")
        words.push_back(text->node->Parent()->FindDeep("TakenHead")->Get<Text>()->GetText() + text->GetText());
    return words;
  }
  std::vector<std::string> Times() const {  // the multiplier of each prize; "": none
    std::vector<std::string> times;
    for (int prize = 0; prize < 15; ++prize) {
      const std::string number = std::to_string(prize);
      times.push_back(game.Sees("Badge" + number) ? game.Text("Times" + number) : "");
    }
    return times;
  }
  int Swollen() const {  // index of the enlarged prize; -1: none
    for (int prize = 0; prize < 15; ++prize)
      if (game.Find("Prize" + std::to_string(prize)).scale.x > 1.05F) return prize;
    return -1;
  }
};

TEST_F(LabWords_10062, AFlaskTakesAPrizeAsHighAsPowerHasRaisedIt) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const auto coins = [](std::int64_t worth) { return "$" + Coins::TransSymbolValue(worth, 3); };
  std::vector<std::string> times = Times();
  std::vector<int> swollen;
  const auto watch = [&] {
    const int prize = Swollen();
    if (prize >= 0 && (swollen.empty() || swollen.back() != prize)) swollen.push_back(prize);
  };
  Wish("power 1 3\nclaim 2 10\n");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return watch(), IsIdle(); });
  EXPECT_EQ(swollen, std::vector{1});
  swollen.clear();
  EXPECT_EQ("$" + game.Text("Amount1"), coins(bet * 3 / 2));
  times[1] = "x3";
  EXPECT_EQ(Times(), times);
  game.Tap("ButtonSpin");
  std::vector<std::string> all;
  std::size_t before = 0;
  AdvanceUntil([&] {
    watch();
    const std::vector<std::string> now = Taken();
    if (now.size() > before) all.push_back(now.back());
    // Reads the multipliers after the first prize, because this spin may have raised them.
    if (!now.empty() && all.size() == 1) times = Times();
    before = now.size();
    return IsIdle();
  });
  ASSERT_GE(all.size(), 2U);
  ASSERT_EQ(times[1].size(), 2U);
  EXPECT_EQ(all[0], coins(bet * 3 / 2 * (times[1].back() - '0')));
  EXPECT_THAT(all[1], testing::StartsWith("MINI$"));
  for (std::size_t i = 2; i < all.size(); ++i) EXPECT_THAT(all[i], testing::StartsWith("$"));
  times[1] = times[9] = "";
  if (all.size() > 2) times[0] = "";
  EXPECT_EQ(Times(), times);
  ASSERT_GE(swollen.size(), 2U);
  // Prize 1 is enlarged when it is won. Another prize may have been enlarged before, when its multiplier rose.
  EXPECT_EQ(swollen[swollen[0] == 1 ? 0 : 1], 1);
  EXPECT_TRUE(std::ranges::count(swollen, 9) == 1);
}

TEST_F(LabWords_10062, EachBetHasItsOwnMultipliers) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const auto& bets = Model<ISlotGameModel>()->BetList();
  const std::int64_t other = bets.front() == bet ? bets.back() : bets.front();
  PlayTurn("power 1 4");
  const std::vector<std::string> times = Times();
  EXPECT_EQ(times[1], "x4");
  System<IBetSystem>()->SetCurBet(other, false);
  game.Wait(1);
  std::vector<std::string> told(times.size());
  const auto own = OwnMessage<Slot2::TRererudEzaveThemeInfo>(Model<ISlotGameModel>()->MainGame);
  for (const auto& row : own->currentSavedMultipliers)
    for (std::size_t i = 0; row->bet == other && i < told.size(); ++i)
      if (const int count = row->currentSavedMultipliers[i]; count > 1) told[i] = "x" + std::to_string(count);
  EXPECT_EQ(Times(), told);
  EXPECT_EQ(game.Text("Amount1"), Coins::TransSymbolValue(other * 3 / 2, 3));
  System<IBetSystem>()->SetCurBet(bet, false);
  game.Wait(1);
  EXPECT_EQ(Times(), times);
}

TEST_F(LabWords_10062, FreeGamesHaveMultipliersOfTheirOwn) {
  for (const auto& [wish, words] : {std::pair("meter 1", "FREE GAMES"), {"super", "SUPER GAMES"}}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    ScreenLog film{"FilmBody", "FilmWords"};
    game.Tap("ButtonSpin");
    AdvanceUntil(words == std::string("SUPER GAMES") ? "UISuperDialog_10062" : "UIFreeDialog_10062");
    std::vector<std::string> told;
    const auto own = OwnMessage<Slot2::TRererudEzaveFreeGame>(Model<ISlotGameModel>()->FreeGame);
    for (const int count : own->fgCurrentMultipliers) told.push_back(count > 1 ? "x" + std::to_string(count) : "");
    EXPECT_EQ(Times(), told);
    AdvanceUntil([&] { return game.Sees("FreeWords") && SlotGame::instance->InSpin; });
    game.Expect("FreeWords", words);
    EXPECT_EQ(Times(), told);
    FinishTurn(false);
    EXPECT_EQ(film.ReadNew(), "- | -\nhost | -\nhost | IT'S ALIVE!\n- | -\n");
  }
}

TEST_F(LabWords_10062, TheLivingStayOnTheFirstReelWhileSuperGamesLast) {
  Wish("super\nalive 2\nalive 3");
  game.Tap("ButtonSpin");
  TextSteps shown, told;
  AdvanceUntil(
      [&] {
        if (!game.Sees("FreeWords")) return !shown.empty();
        std::string now = "...", kept = now;
        for (const auto& [at, living] : SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter3).allSymbol)
          now[std::size_t(at.y)] = at.x == 0 ? 'x' : '?';
        Add(shown, now);
        const auto own = OwnMessage<Slot2::TRererudEzaveFreeGame>(Model<ISlotGameModel>()->FreeGame);
        for (const int row : own->fixedAlivePositions) kept[std::size_t(row)] = 'x';
        if (kept != "...") Add(told, kept);
        return false;
      },
      600);
  EXPECT_EQ(told.size(), 3U);
  told.push_back("...");
  EXPECT_EQ(shown, told);
}

// The dialog must show the jackpot with its multiplier, also after re-entry.
TEST_F(LabWords_10062, ReentryShowsTheWholeJackpotAgain) {
  constexpr double kCountTime = 4;
  std::vector<std::string> told;
  Wish("meter 1");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIFreeDialog_10062");
  const std::vector<int> times =
      OwnMessage<Slot2::TRererudEzaveFreeGame>(Model<ISlotGameModel>()->FreeGame)->fgCurrentMultipliers;
  const auto raised = std::max_element(times.begin() + ZombieLab::kAmounts, times.end()) - times.begin();
  Wish("claim " + std::to_string(raised + 1));
  for (const bool isBack : {false, true}) {
    AdvanceUntil("UIJPDialog_10062");
    game.Wait(kCountTime);
    told.push_back(game.Text("Reward"));
    if (!isBack) Leave(), GoIn();
  }
  EXPECT_EQ(told.back(), told.front());
  FinishTurn();
}
