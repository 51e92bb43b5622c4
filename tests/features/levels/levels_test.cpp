#include "api/bets.h"
#include "api/game_app.h"
#include "api/level.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/user.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "features/levels/level_system.h"
#include "flight.h"
#include "game_fixture.h"
#include "gateway/players.h"
#include "heard.h"
#include "shown.h"
#include "spin_once.h"
#include "text_steps.h"
#include "words_in.h"

namespace {

struct Levels : GameFixture {
  ExpectSounds sounds;
  Levels() { game.balance.isExact = game.numbers.countsCoins = true; }
  // Enters a machine as a player who reaches `level` with the next spin.
  void Enter(int level, const std::string& events = "", std::int64_t coins = 10'000'000) {
    Player::newcomer.level = level - 1, Player::newcomer.points = Players::NeedExp(level - 1) - 1;
    Player::newcomer.coins = coins;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen
    EnterAMachine(events);
  }
  static std::int64_t Shown() { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); }
  void SpinsOn() {
    const std::int64_t before = Coins();
    SpinOnce(game, 2);
    EXPECT_LT(Coins(), before);
  }
};

TEST_F(Levels, AHigherMultiplierIsShownAndItsCoinsArePaidOnce) {
  constexpr std::int64_t kBet = 30'000, kReward = 150'000 * 21 / 10;
  Enter(200);
  const std::int64_t before = Coins();
  game.Tap("ButtonSpin");
  game.Until("UILvlUp");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UILvlUp"), "LEVEL UP!, 200, 315,000,000, Level bonus, x2, →, x2.1, COLLECT");
  game.Tap("UILvlUp/Btn");
  game.Gone("UILvlUp");
  game.Wait(5);
  EXPECT_EQ(Coins(), before - kBet + kReward);
  EXPECT_EQ(GameApp::Interface().GetSystem<ILevelSystem>()->LvlQueueCount(), 0);
  SpinsOn();
}

TEST_F(Levels, ALevelWithoutAPanelIsShownWhileTheReelsSpin) {
  Enter(31);
  game.Tap("ButtonSpin");
  game.Until("NormalLvlTips", 5);
  EXPECT_TRUE(GameApp::Interface().GetModel<ISlotGameModel>()->IsInTurn());
  game.Gone("NormalLvlTips", 1.2);
}

// The player leaves the machine during the spin that reaches the new level, and another player logs in.
TEST_F(Levels, OfOnePlayerAreNotShownToTheNext) {
  Enter(31);
  const Ref<ILevelSystem> levels = GameApp::Interface().GetSystem<ILevelSystem>();
  game.Tap("ButtonSpin");
  game.Tap("BtnMenu");
  game.Tap("UITop_Menu/Exit");
  game.Until("GameEntry_1000", 60);
  EXPECT_EQ(levels->LvlQueueCount(), 1);
  Player::newcomer.level = 40;
  SetGuest("777");
  LogOut();
  TriggerEvents("knows the game\n");
  game.Tap("BtnLater");
  game.Until("GameEntry_1000", 60);
  EXPECT_EQ(levels->LvlQueueCount(), 0);
}

TEST_F(Levels, NoSpinStartsWhenALevelIsAboutToBeShown) {
  Enter(200);
  game.Tap("ButtonSpin");
  const Vec2 spin = Input::WorldToScreen(game.Find("ButtonSpin").WorldRect().Center());
  // Presses SPIN again and again until the panel opens; frame_checks.h checks the screen meanwhile, as in all tests.
  game.Until([&] {
    game.TapAt(spin);
    game.Wait(0.1);
    return game.Sees("UILvlUp");
  });
}

TEST_F(Levels, AHigherBetIsOpenAtOnce) {
  Enter(28);
  game.Tap("ButtonSpin");
  game.Until("UILvlUp");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UILvlUp"), "LEVEL UP!, 28, 180,000,000, Highest bet, 300,000,000, →, 450,000,000, COLLECT");
  game.Tap("UILvlUp/Btn");
  game.Gone("UILvlUp");
  game.Wait(5);
  game.Tap("ButtonMaxBet");
  game.Wait(1);
  const std::int64_t before = Coins();
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
  SpinOnce(game);
  EXPECT_EQ(Coins(), before - 450'000);
}

TEST_F(Levels, ARushIsPlayedAndWon) {
  constexpr std::int64_t kLevel = 112, kBoxes = (1 + 2 + 3) * 100'000, kGrand = 600'000, kOfLevel = 300'000;
  Enter(kLevel);
  game.Tap("ButtonSpin");
  const Flight sign(game, "UISprintLevelInit/nAnim");
  EXPECT_LT((game.Find("LvlBtn").WorldRect().Center() - sign.to).Length(), 100);
  game.Gone("UISprintLevelInit", 20);
  game.Tap("UIDoubleShow/BtnEntry");
  game.Until("UISprintLevel");
  game.Wait(1.7);  // seconds until all boxes show their contents, one after another
  for (int box = 0; const auto& [level, coins, boost] : {std::tuple("REACH LV114", "100M", ""),
                                                         {"REACH LV116", "200M", "+30Mins"},
                                                         {"REACH LV118", "300M", "+45Mins"}}) {
    const Node& row = game.Find("UISprintLevel/box" + std::to_string(box++));
    EXPECT_EQ(Shown::Words(row, "lLevel"), level);
    EXPECT_EQ(Shown::Words(row, "Goods/Gold0/Info"), coins);
    if (*boost) EXPECT_EQ(Shown::Words(row, "Goods/Gold1/Info"), boost);
    EXPECT_EQ(Shown::Marks(row, {"spBox", "nFinish", "Goods/Gold1"}), *boost ? "spBox Goods/Gold1 " : "spBox ");
  }
  EXPECT_EQ(game.Text("nAward/Gold0/Info"), "600,000,000");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UISprintLevel/Tip"));
  game.Tap("UISprintLevel/box1/BtnTip");
  game.Until("UISprintLevel/box1/Tip");
  game.Wait(0.5);
  game.Tap("UISprintLevel/BtnClose");
  game.Gone("UISprintLevel");

  const std::int64_t before = Coins();
  TriggerEvents("levels 6\n");
  game.Until("UISprintLevelReward/root", 20);
  EXPECT_EQ(WordsIn(game, "UISprintLevelReward/root"), "REACH LEVEL 118, That was the last one!, 600M, +1.25Hrs")
      << "for all levels reached at once";
  game.Until("UISprintLevelFinalReward/root", 20);
  EXPECT_EQ(WordsIn(game, "UISprintLevelFinalReward/root"), "GRAND PRIZE!, You reached all levels in time., 600M");
  EXPECT_LE(Shown(), Coins() - kGrand) << "the coins haven't flown yet";
  while (game.Sees("UISprintLevelFinalReward")) {
    EXPECT_FALSE(game.Sees("UICollectCoin/nCoin")) << "a second counter";
    game.Wait(0.2);
  }
  game.Wait(3);
  EXPECT_EQ(Coins(), before + kBoxes + kGrand + 6 * kOfLevel);
  game.Until([] { return Shown() == Coins(); }, 5);  // until the last level's coins have reached the shown balance
  game.Gone("UIDoubleShow/BtnEntry");
  SpinsOn();
}

TEST_F(Levels, EachLevelOfARushOpensItsBox) {
  Enter(111, "rush\n");
  game.Wait(5);
  const auto tells = [this](const char* line) { return game.Sees(line) && game.Text(line) == "LEVEL RUSH"; };
  game.Until([&] { return tells("timeGroupA") || tells("timeGroupB"); });
  const auto look = [this] {
    game.Tap("UIDoubleShow/BtnEntry");
    game.Until("UISprintLevel");
    game.Wait(5);
  };
  look();
  Changes all(game, "UISprintLevel");
  game.Tap("UISprintLevel/BtnClose");
  game.Gone("UISprintLevel");
  TriggerEvents("levels 2\n");
  game.Until("UISprintLevelReward/root", 20);
  EXPECT_EQ(WordsIn(game, "UISprintLevelReward/root"), "REACH LEVEL 112, On to the next one!, 100M");
  game.Gone("UISprintLevelReward", 20);
  look();
  EXPECT_EQ(all.ReadNew(), "box0/spBox: gone\nnFinish: there\n");
}

TEST_F(Levels, ARushBeginsOnceItsLevelHasBeenSeen) {
  Enter(112);
  game.Tap("ButtonSpin");
  game.Until("NormalLvlTips", 20);
  game.Until([this] {
    EXPECT_FALSE(game.Sees("NormalLvlTips") && game.Sees("UISprintLevelInit"));
    return game.Sees("UISprintLevelInit");
  });
  EXPECT_FALSE(GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult);
}

TEST_F(Levels, ARushThatBeginsInTheLobbyCanBePressedThere) {
  Player::newcomer.level = 20;
  EnterAMachine("");
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000", 60);
  game.Wait(5);
  TriggerEvents("rush\n");
  const Flight sign(game, "UISprintLevelInit/nAnim");
  EXPECT_LT((game.Find("LvBtn").WorldRect().Center() - sign.to).Length(), 30) << "the rush's button will be there";
  game.Until("UISprintLevelInit/root", 20);
  game.Wait(1);
  game.Tap("UISprintLevelInit/root");  // this press fails if the lobby covers the banner
  game.Until("UISprintLevel");
}

TEST_F(Levels, ARushIsShownToItsEndBeforeTheNextOneStarts) {
  Enter(111, "rush\n");
  game.Wait(5);
  TriggerEvents("levels 6\n");  // six new levels, which end this rush and start the next one
  TextSteps seen;
  const char* const kBanners[] = {"UISprintLevelReward", "UISprintLevelFinalReward", "UISprintLevelInit"};
  game.Until(
      [&] {
        for (const char* const banner : kBanners)
          if (game.Sees(banner)) Add(seen, banner);
        return !seen.empty() && seen.back() == kBanners[2];
      },
      60);
  EXPECT_EQ(seen, TextSteps(std::begin(kBanners), std::end(kBanners)));
}

// This test has few checks of its own: frame_checks.h checks the panels that open by themselves, as in all tests.
TEST_F(Levels, ARushIsWonOnTheWayToTheNextMachine) {
  Enter(112, "gem 3\n");
  game.Tap("ButtonSpin");
  game.Until("UIWishGemGet", 60);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Wait(1);
  TriggerEvents("levels 6\n");
  game.Until("UISprintLevelReward", 20);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("UIWishGemGet", 60);
  game.Wait(1);
  game.Tap("btn_accpet");
  game.Until("UISprintLevelFinalReward", 20);
}

// The player is at level 29, and the next spin brings level 30. The rush first asks for level 31.
TEST_F(Levels, TheNewerRushShowsEachLevelReached) {
  Enter(30);
  TriggerEvents("rush 2\n");
  game.Until("UINewSprintLevelInit", 30);
  game.Expect("UINewSprintLevelInit/lLevel", "REACH LEVEL 31");
  game.Gone("UINewSprintLevelInit", 30);
  if (game.Sees("UINewSprintLevel")) game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  game.Wait(2);
  game.Tap("LvlBtn");
  game.Wait(1);
  EXPECT_EQ(game.Text("UILevelRushBuff/lTarget"), "2 LEVEL LEFT");
  game.Tap("UILevelRushBuff");
  game.Until("UINewSprintLevel");
  game.Wait(3);
  const auto boxes = [this] {
    std::string all;
    for (int box = 0; box < 3; ++box) {
      const Node& row = game.Find("UINewSprintLevel/box" + std::to_string(box));
      all += Shown::Words(row, "lLevel") + " " + Shown::Words(row, "Goods/Gold0/Info") + " " +
             Shown::Marks(row, {"spBox", "nFinish"}) + "; ";
    }
    return all;
  };
  EXPECT_EQ(boxes(), "REACH LV.31 100M spBox ;  200M spBox ;  300M spBox ; ");
  EXPECT_EQ(game.Text("jp"), "2,000,000,000");
  game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  PlayerLevels().ShowNewSprintLevelMain(1, /*animate=*/true);  // opens the page with its animation, as after a spin
  game.Until("UINewSprintLevel");
  game.Wait(6);
  sounds.Expect({"level_reach_pop", "level_reach_fly", "level_box_collection"});
  game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  for (const auto& [level, coins] : {std::pair("31", "100M"), {"33", "200M"}}) {
    TriggerEvents("levels 2\n");
    game.Until("UINewSprintLevelReward/lLevel", 20);
    EXPECT_EQ(game.Text("UINewSprintLevelReward/lLevel"), std::string("REACH LEVEL ") + level);
    EXPECT_EQ(game.Text("UINewSprintLevelReward/Gold0/Info"), coins);
    game.Gone("UINewSprintLevelReward", 20);
    game.Wait(3);
  }
  game.Tap("UIDoubleShow/BtnEntry");
  game.Until("UINewSprintLevel");
  game.Wait(1);
  EXPECT_EQ(boxes(), "REACH LV.31  nFinish ; REACH LV.33  nFinish ; REACH LV.35 300M spBox ; ");
  game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  TriggerEvents("levels 2\n");
  game.Until("UILvlUp", 20);  // this panel opens because the new level allows a higher bet; it has to be closed first
  game.Wait(1);
  game.Tap("UILvlUp/Btn");
  game.Until("UINewSprintLevelFinalReward/lLevel", 40);
  EXPECT_EQ(game.Text("UINewSprintLevelFinalReward/lLevel"), "BINGO CARD!");
  game.Gone("UINewSprintLevelFinalReward", 20);
  game.Gone("UIDoubleShow/BtnEntry");
  sounds.Expect({"level_razovo_pop", "level_bingo_get", "level_bingo_fly"});
}

// The player leaves the machine, reaches two levels, and sees their rewards in the next machine.
TEST_F(Levels, RewardsThatTheNextMachineShowsAreAddedThere) {
  game.balance.isExact = game.numbers.countsCoins = false;  // the balance has the coins before they are shown
  Enter(30, "rush group 1\nrush 2\n");
  game.Wait(10);
  if (game.Sees("UINewSprintLevel")) game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000", 60);
  game.Wait(5);
  TriggerEvents("levels 2\n");
  game.Wait(10);
  EXPECT_EQ(Shown(), Coins()) << "nothing stays hidden in the lobby";
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Tap("ButtonSpin");
  game.Until([] { return Shown() < Coins(); }, 5);
  game.Until("UINewSprintLevel", 30);
  game.Tap("UIAward/BtnCollect");
  game.Until([] { return Shown() < Coins(); }, 1);
  game.Until([] { return Shown() == Coins(); }, 1);
}

// A box with a reward opens on the page of a level rush. The page must stay open afterwards.
TEST_F(Levels, TheNewerRushesPageStaysAfterABox) {
  Enter(30, "rush group 1\nrush 2\n");
  game.Wait(10);
  if (game.Sees("UINewSprintLevel")) game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  TriggerEvents("levels 2\n");
  game.Wait(2);
  game.Tap("ButtonSpin");
  game.Until("UINewSprintLevel", 30);
  CollectAward();
  game.Wait(5);
  game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
}

// From level 40 on, levels pay 1.4 times the coins. The VIP tier adds 10%.
TEST_F(Levels, TheBarShowsWhatTheNextLevelPays) {
  Enter(40, "vip 2 1000\nboost 0 6000\n");
  const auto expect = [this](std::initializer_list<std::pair<const char*, const char*>> texts) {
    for (const auto& [part, text] : texts) EXPECT_EQ(game.Text(part), text) << part;
  };
  game.Tap("LvlBtn");
  game.Wait(1);
  expect({{"WinGold", "231,000,000"},
          {"DoubleGold", "462,000,000"},
          {"xpNum", "1"},
          {"CurMult", "x1.3"},
          {"NextMult", "x1.4"},
          {"AvaLvl", "(Available at level 40)"}});
  EXPECT_FALSE(game.Sees("UILevelTip/nVip")) << "VIP points are for players of the older VIP scheme";
  EXPECT_FALSE(game.Sees("UILevelRushBuff"));
  game.Tap("InfoBtn");
  game.Until("UILvlInfo");
  game.Wait(1);
  expect({{"NormalMult", "x1.3"}, {"VipMult", "x1.1"}, {"TotalMult", "x1.4"}});
  game.Tap("UILvlInfo/Mask");
  game.Gone("UILvlInfo");
  game.Tap("UILevelTip/Mask");
  game.Gone("UILevelTip");
  const std::int64_t before = Coins();
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
  SpinOnce(game, 6);
  EXPECT_EQ(Coins(), before - 30'000 + 462'000);
  game.Tap("LvlBtn");
  game.Wait(1);
  expect({{"CurMult", "x1.4"}});
}

TEST_F(Levels, ANewVipTierWaitsUntilTheReelsHaveStopped) {
  Enter(112, "vip 1 100\n");
  game.Tap("ButtonSpin");
  TriggerEvents("vip 2 1000\n");
  game.Until("UIVipLvUp");
  EXPECT_FALSE(GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult);
}

TEST_F(Levels, TheTickerShowsEachBoostAndItsTimeLeft) {
  Enter(40, "boost 200000 59\n");  // double XP for 200,000 seconds, and double coins for 59 seconds
  const auto read = [this] {
    std::string seen;
    for (int i = 0; i < 25; ++i) {
      std::string line;
      std::vector<float> places;
      for (const char* const slot : {"timeGroupA", "timeGroupB"})
        if (game.Sees(slot)) line += game.Text(slot) + "/", places.push_back(game.Find(slot).WorldRect().Center().y);
      if (places.size() > 1) EXPECT_GT(std::abs(places[0] - places[1]), 10) << "one lies over the other: " << line;
      for (const char* const part : {"DOUBLE XP", "3 DAYS LEFT", "LEVEL BURST", "00:00:"})
        if (line.find(part) != std::string::npos && seen.find(part) == std::string::npos)
          seen += part + std::string(";");
      game.Wait(1);
    }
    return seen;
  };
  EXPECT_EQ(read(), "DOUBLE XP;3 DAYS LEFT;LEVEL BURST;00:00:;");
  game.Wait(40);
  EXPECT_THAT(read(), testing::AllOf(testing::HasSubstr("DOUBLE XP"), testing::Not(testing::HasSubstr("LEVEL"))))
      << "the level burst has ended";
  TriggerEvents("coupon 25\n");  // brings all the player's goods with a time limit up to date
  game.Wait(1);
  game.Tap("LvlBtn");
  game.Until("WinGold");
  EXPECT_FALSE(game.Sees("DoubleGold"));
}

}  // namespace
