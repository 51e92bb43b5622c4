// A bonus with coins of a koi, a dragon and a tiger, each of which has a special effect.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "screen_log.h"
#include "slot/board/cell_board.h"
#include "slot/board/slot_game.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "total_steps.h"
#include "ui/coins/coins.h"

struct KoiWords_10045 : MachineFixture {
  KoiWords_10045() : MachineFixture("1045") {}
  std::map<int, std::string> OnCoins() const {  // the text on each coin, by symbol
    std::map<int, std::string> words;
    const StickyCells& held = game.Find("Board1").GetBelow<CellBoard>()->Held();
    for (const auto& [at, symbol] : held.All()) words[symbol] = held.At(at)->FindDeep("Amount")->Get<Text>()->GetText();
    return words;
  }
};

TEST_F(KoiWords_10045, ADragonDoublesAndATigerGathersTheOtherCoins) {
  Wish("coins 111 121 10010 10005 211 30005 40000");
  game.Tap("ButtonSpin");
  AdvanceUntil("Respins");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const std::int64_t bet = bonus->bet, mini = bonus->jpShow[0]->jpWin, minor = bonus->jpShow[1]->jpWin;
  const auto coins = [](std::int64_t worth) { return Coins::TransSymbolValue(worth, 3); };
  using Words = std::map<int, std::string>;
  EXPECT_EQ(OnCoins(), (Words{{111, "MINI"},
                              {121, "MINOR"},
                              {10010, coins(bet)},
                              {10005, coins(bet / 2)},
                              {211, "KOI"},
                              {30005, "DRAGON"},
                              {40000, "TIGER"}}));
  EXPECT_EQ(game.Text("TextCoins"), "7 OF 15 COINS");
  // The tiger's coin adds up the values of all other coins, one by one.
  std::vector<std::string> gathers{"TIGER"};
  std::map<int, std::int64_t> worth{{111, mini * 2}, {121, minor * 2}, {10010, bet * 2},
                                    {10005, bet},    {211, mini * 2},  {30005, bet / 2}};
  std::int64_t sum = 0;
  for (const auto& [at, symbol] : game.Find("Board1").GetBelow<CellBoard>()->Held().All())
    if (symbol != 40000) Add(gathers, coins(sum += worth.at(symbol)));
  std::vector<std::string> gathered;
  std::vector<int> acted;
  const auto follow = [&] {
    const Words now = OnCoins();
    Add(gathered, now.at(40000));
    for (const auto& [keeper, name] : {std::pair(211, "KOI"), std::pair(30005, "DRAGON"), std::pair(40000, "TIGER")})
      if (now.at(keeper) != name && std::ranges::count(acted, keeper) == 0) acted.push_back(keeper);
  };
  std::vector<std::string> spins, prizes;
  const auto note = [&](std::vector<std::string>& seen, const char* text) {
    if (game.Sees(text)) Add(seen, game.Text(text));
  };
  game.Until([&] { return note(spins, "TextRespins"), note(prizes, "TextPrize"), follow(), !game.Sees("Respins"); },
             120);
  EXPECT_EQ(gathered, gathers);
  EXPECT_EQ(acted, (std::vector{211, 30005, 40000}));
  EXPECT_EQ(OnCoins(), (Words{{111, "MINI X2"},
                              {121, "MINOR X2"},
                              {10010, coins(bet * 2)},
                              {10005, coins(bet)},
                              {211, "MINI X2"},
                              {30005, coins(bet / 2)},
                              {40000, coins(mini * 4 + minor * 2 + bet * 7 / 2)}}));
  EXPECT_EQ(spins, (std::vector<std::string>{"2 SPINS LEFT", "1 SPIN LEFT", "LAST SPIN", "RESPINS OVER"}));
  EXPECT_EQ(prizes, std::vector<std::string>{"MINI"});
  FinishTurn(false);
}

TEST_F(KoiWords_10045, TheDialogNamesTheFiguresThatCome) {
  const std::tuple<const char*, const char*, const char*> kCases[] = {
      {"figures 1", "KOI", "x.."}, {"figures 2 3", "DRAGON + TIGER", ".xx"}, {"super", "KOI + DRAGON + TIGER", "xxx"}};
  for (const auto& [wish, names, figures] : kCases) {
    ScreenLog story{"UIFeatureDialog_10045/Names", "UIFeatureDialog_10045/Figure{}"};
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Until("UIFeatureDialog_10045/Names", 60);
    if (names == std::string("KOI + DRAGON + TIGER")) game.Expect("UIFeatureDialog_10045/StartTitle", "SUPER FEATURE");
    FinishTurn(false);
    EXPECT_THAT(story.ReadNew(), testing::StartsWith(std::string("- | -\n") + names + " | " + figures + "\n")) << wish;
  }
}

TEST_F(KoiWords_10045, TheChestFillsCoinByCoin) {
  Wish("coins 10010 10005 10020 10015");
  ScreenLog chest{"TextBox"}, coins{"TextCoins"};
  TotalSteps total;
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Wait(1);
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  std::string told = "-\n\n";
  std::int64_t sum = 0;
  const Grid board = GridsOf(OwnMessage<Slot2::TRaziRavidirBonusGame>(bonus)->themeRespin).back();
  for (const std::vector<int>& reel : board)
    for (const int coin : reel)
      if (coin != 0) told += CoinsOnScreen(sum += bonus->bet * (coin - 10000) / 10) + "\n";
  EXPECT_EQ(sum, bonus->bet * 5);
  EXPECT_EQ(chest.ReadNew(), told + "-\n");
  EXPECT_EQ(coins.ReadNew(), "-\n4 OF 15 COINS\n-\n");
  Sums won;
  won.Join(Model<ISlotGameModel>()->MainGame->baseWin), won.Join(sum);
  EXPECT_EQ(total.ReadNew(), won.CoinsOnScreen());
}

// STOP comes while the first coin is being paid, so the dialog of this coin's jackpot still opens.
TEST_F(KoiWords_10045, StopPutsTheOtherCoinsIntoTheChestWithoutJackpotDialogs) {
  Wish("coins 111 111 121 121");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextBox");
  game.Wait(1.2);
  game.Tap("ButtonStop");
  int told = 0;
  bool isTold = false;
  AdvanceUntil([&] {
    const bool isNow = game.Sees("UIJPDialog_10045");
    told += isNow && !std::exchange(isTold, isNow);
    isTold = isNow;
    return IsIdle();
  });
  EXPECT_EQ(told, 1);
}

// At high bets, each bonus lights a lamp. With the tenth lamp, the player wins a super bonus.
TEST_F(KoiWords_10045, LampsCountTheFeatures) {
  const auto bets = System<IBetSystem>();
  bets->SetCurBet(bets->GetMaxBet(), false);
  const auto play = [this](const char* wish) {
    PlayTurn(wish);
    game.Wait(1);
  };
  play("meter 0");
  ScreenLog lights{"Credits/Credit{}"};
  play("meter 7"), play("figures 1"), play("figures 2"), play("figures 3");
  EXPECT_EQ(lights.ReadNew(),
            "..........\nxxxxxxx...\nxxxxxxxx..\n..........\nxxxxxxxx..\nxxxxxxxxx.\n..........\nxxxxxxxxx.\n"
            "xxxxxxxxxx\n..........\n");
}

TEST_F(KoiWords_10045, EachPotHasItsOwnLevelUntilItsGameEmptiesIt) {
  const auto play = [this](const char* wish) {
    PlayTurn(wish);
    game.Wait(3);
  };
  play("levels 0 0 0");
  ScreenLog levels{"Pot0/Lamp{}", "Pot1/Lamp{}", "Pot2/Lamp{}"};
  play("levels 3 0 1"), play("levels 3 2 1");
  EXPECT_EQ(levels.ReadNew(), "... | ... | ...\nxxx | ... | x..\nxxx | xx. | x..\n");
}

TEST_F(KoiWords_10045, OnlyFiguresWhoseCoinsActAreThere) {
  ScreenLog keepers{"CollectNode/Pot{}"};
  PlayTurn("figures 2 3");
  game.Wait(1);
  EXPECT_EQ(keepers.ReadNew(), "xxx\n.xx\n...\nxxx\n");
}

TEST_F(KoiWords_10045, StopSkipsNoFigureAndReentryAtTheDialogShowsTheirCoins) {
  constexpr double kWakeTime = 1.5, kOpenTime = 0.5;
  Wish("figures 1");
  game.Tap("ButtonSpin");
  AdvanceUntil([] { return SlotGame::instance->InSpin; });
  AdvanceUntil([] { return !SlotGame::instance->InSpin; });
  game.Wait(kWakeTime);
  game.Tap("ButtonStop");
  game.Wait(kOpenTime);
  EXPECT_FALSE(game.Sees("UIFeatureDialog_10045"));
  game.Until("UIFeatureDialog_10045");
  Leave();
  GoIn();
  game.Until("Respins");
  EXPECT_FALSE(game.Sees("UIFeatureDialog_10045"));
  FinishTurn();
}
