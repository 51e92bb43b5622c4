#include "api/bets.h"
#include "api/game_app.h"
#include "api/payments.h"
#include "api/theme_tools.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "features/mail/mail_model.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "heard.h"
#include "open_tools.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "sdk/net/net_work.h"
#include "shown.h"
#include "spin_once.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Switches {
  explicit Switches(const std::string& text) { ReplaceFile(Folders::Persistent() + "/switches.json", text); }
};

// The machine's pass has 20 levels. Level n needs n * (n + 10) stars.
struct MachinePass : Switches, GameFixture {
  ExpectSounds sounds;
  static constexpr int kMachine = 1068;
  const std::string files = Folders::Persistent();

  explicit MachinePass(const std::string& switches = "{}") : Switches(switches) {
    Player::newcomer.level = 12;
    game.balance.isExact = game.numbers.countsCoins = true;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides about gems as seen, so that they don't open
  }
  void LogIn(const std::string& events) {
    GameFixture::LogIn(events);
    game.Until("GameEntry_1068", 60);
    game.Wait(3);
  }
  void Enter() {
    game.Tap("GameEntry_1068/BtnEntry");
    game.Gone("UILoadingTable", 60);
    game.Until("ButtonSpin");
    game.Wait(6);
  }
  void Spin(const std::string& result) {
    ReplaceFile(files + "/next_spins.txt", result);
    SpinOnce(game, 4);
  }
  void OpenFromTheMachine() {
    OpenTools(game);
    game.Wait(1);
    GameApp::Interface().GetSystem<IBetSystem>()->SetCurBet(Passes().GetCurMissionBet(kMachine), false);
    EXPECT_FALSE(game.Sees("ToolNewSlots/lockobj")) << "the bet that the mission requires is enough";
    game.Tap("ToolNewSlots");
    game.Until("UINewSlotsPass");
    game.Wait(6);  // time in which the player's figure climbs to its level
  }
  // Buys the pass, and closes the other panels that a first purchase opens.
  void BuyIt() {
    game.Until("UINewSlotsPassBuy");
    game.Wait(1);
    game.Tap("BuyBtn");
    CollectAward();
    for (int i = 0; i < 4; ++i) {
      game.Wait(3);
      for (const char* const other : {"UIVipLvUp", "UITreasureFirstGet"})
        if (const Ref<UIPanel> panel = LayerManager::FindPanel(other)) panel->CloseSelf();
    }
    game.Gone("UINewSlotsPassBuy");
    game.Wait(2);
  }
  // Checks the levels on the map. `reached`: number of reached levels. `free`, `plus`: number of collected rewards on
  // that track
  void ExpectLevels(int reached, int free, int plus, bool isBought) {
    const auto heightOf = [this](const std::string& part) { return game.Find("UINewSlotsPass/" + part).Position().y; };
    EXPECT_GT(heightOf("Player"), heightOf("level" + std::to_string(reached)));
    EXPECT_LT(heightOf("Player"), heightOf("level" + std::to_string(reached + 1)));
    EXPECT_TRUE(game.Find("UINewSlotsPass/scrollRect").WorldRect().Contains(game.Find("Player").WorldRect().Center()));
    for (int level = 1; level <= 20; ++level) {
      const Node& row = game.Find("UINewSlotsPass/level" + std::to_string(level));
      std::string marks = level <= reached ? "progressMask " : "";
      if (!isBought) marks += "left/Lock ";
      if (isBought && level <= reached) marks += level <= plus ? "left/Done " : "left/Ready ";
      if (level <= reached) marks += level <= free ? "right/Done " : "right/Ready ";
      EXPECT_EQ(Shown::Marks(row, {"progressMask", "left/Lock", "left/Done", "left/Ready", "right/Lock", "right/Done",
                                   "right/Ready"}),
                marks)
          << "level " << level;
      EXPECT_EQ(Shown::Words(row, "Level/passNum"), std::to_string(level) + (level == 20 ? "+" : ""));
    }
  }
  void CollectAll(const char* side, const char* button) {
    game.Tap(std::string("level5/") + side + "/award/cell0");
    game.Until("UINewSlotsPassCollect");
    game.Wait(1);
    game.Tap(std::string("UINewSlotsPassCollect/") + button);
    CollectAward();
    game.Wait(1);
  }
  void WinACard() {
    ReplaceFile(files + "/next_spins.txt", "bonus 1\n");
    game.Tap("ButtonSpin");
    SeeTheCard();
  }
  void SeeTheCard() {
    game.Until(
        [this] {
          if (game.Sees("ButtonCollect") && CanBePressed(game.Find("ButtonCollect"))) game.Tap("ButtonCollect");
          return game.Sees("UISawPuzzle");
        },
        200);
  }
  static NewSlotsPassSystem& Passes() { return NewSlotsPassSystem::Instance(); }
};

TEST_F(MachinePass, RestartsAfterSomeWeeksEvenIfTheGameIsNeverClosed) {
  constexpr std::int64_t kLeft = 6;  // kLeft: days until the pass ends
  LogIn("");
  EXPECT_FALSE(game.Sees("GameEntry_1068/PassLockBtn"));
  Time::SetWallMillis(Time::WallMillis() + kLeft * kDayMillis);
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1068/PassLockBtn", 60);
}

TEST_F(MachinePass, ANewVipTierIsAnnouncedAfterALateUnlocking) {
  LogIn("");
  Passes().OpenNewSlotsPass(kMachine);
  game.Until("UINewSlotsPass");
  game.Wait(1);
  game.Tap("UnLockPassBtn");
  game.Until("UINewSlotsPassBuy");
  game.Wait(1);
  game.Tap("BuyBtn");
  CollectAward();
  game.Until("UITreasureFirstGet");
  GameSDK::Net().Pause();
  LayerManager::FindPanel("UITreasureFirstGet")->CloseSelf();
  game.Wait(4);
  EXPECT_FALSE(game.Sees("UIVipLvUp"));
  GameSDK::Net().Resume();
  CloseVipNews();
}

TEST_F(MachinePass, SpinsCompleteMissionsAndRaiseTheLevel) {
  LogIn("machine missions 1\n");
  Enter();
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Win 200M coins in total");
  ReplaceFile(files + "/next_spins.txt", "win 20\n");
  game.Tap("ButtonSpin");
  game.Until("ButtonStop");
  game.Wait(1.5);
  ASSERT_TRUE(game.Sees("ButtonStop")) << "the reels still turn";
  EXPECT_EQ(game.Text("ToolNewSlots/RedNum/Text"), "2") << "the new level isn't shown before the spin's result";
  game.Until([this] {
    return game.Sees("ToolNewSlotsTips/missionDes") && game.Text("ToolNewSlotsTips/missionDes") == "Spin 25 times";
  });
  for (const auto& [part, text] :
       {std::pair("missionDes", "Spin 25 times"), {"missionFillTxt", "0%"}, {"missionStarTxt", "+30"}})
    EXPECT_EQ(game.Text(std::string("ToolNewSlotsTips/") + part), text);
  game.Gone("ToolNewSlotsTips", 5);
  game.Wait(20);  // time in which the game celebrates the completed mission
  Spin("nothing\n");
  OpenFromTheMachine();
  EXPECT_EQ(game.Text("Board/missionTxt"), "4%");
  EXPECT_EQ(game.Text("Board/passTxt"), "12/17");
  EXPECT_EQ(game.Text("Board/nextLvText"), "4");
  game.Tap("GoBtn");
  game.Gone("UINewSlotsPass");
}

// The missions have the same IDs in both rounds. Progress of the first round must not count in the second one.
TEST_F(MachinePass, TheSecondRoundStartsWithoutProgress) {
  LogIn("");
  Enter();
  const auto spin = [this](int times) {
    for (int i = 0; i < times; ++i) Spin("nothing\n");
  };
  spin(10);
  Spin("win 20\n");
  game.Wait(15);  // time in which the game celebrates the completed mission
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 25 times");
  TriggerEvents("machine missions 13\n");
  game.Wait(2);
  spin(1);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 20 times");
  spin(21);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Win 400M coins in total");
}

// The player has 80 stars. The fifth level needs 75, the sixth 96.
TEST_F(MachinePass, EachLevelShowsItsGiftsAndWhetherTheyAreCollected) {
  // Coins of level n below 20: n * kFree on the free track, but at least kLeast; n * kPlus on the paid track
  constexpr std::int64_t kFree = 50'000, kLeast = 3 * 30'000, kPlus = 3 * 300'000;
  LogIn("machine stars 80\nmachine cards 4\n");
  Passes().OpenNewSlotsPass(kMachine);
  game.Until("UINewSlotsPass");
  game.Wait(8);
  EXPECT_EQ(game.Text("Board/passTxt"), "5/21");
  EXPECT_EQ(game.Text("Board/nextLvText"), "6");
  EXPECT_EQ(Shown::Fill(game.Find("Board"), "passFill"), 24);
  EXPECT_EQ(game.Text("Board/exTxt"), "+24");
  EXPECT_EQ(game.Text("Puzzle/Txt"), "4/9");
  EXPECT_EQ(game.Text("UnLockPassBtn"), "GET PLUS PASS $9.99") << "the machine is open to all";
  const std::pair<const char*, const char*> gifts[] = {
      {"90M", "900M"},     {"100M", "1.8B"},     {"+15Mins", "2.7B"},  {"200M", "3.6B"},    {"5", "4.5B"},
      {"+15Mins", "5.4B"}, {"350M", "6.3B"},     {"400M", "7.2B"},     {"+15Mins", "8.1B"}, {"10", "9B"},
      {"550M", "9.9B"},    {"+15Mins", "10.8B"}, {"650M", "11.7B"},    {"700M", "12.6B"},   {"15", "13.5B"},
      {"800M", "14.4B"},   {"850M", "15.3B"},    {"+15Mins", "16.2B"}, {"950M", "17.1B"},   {"20", "45B"}};
  for (int level = 1; const auto& [free, plus] : gifts) {
    const Node& row = game.Find("UINewSlotsPass/level" + std::to_string(level++));
    EXPECT_EQ(Shown::Words(row, "right/award/cell0/Info"), free) << level;
    EXPECT_EQ(Shown::Words(row, "left/award/cell0/Info"), plus) << level;
  }
  ExpectLevels(5, 0, 0, false);
  const auto showsRule = [this](const std::string& page, const char* rule) {
    game.Tap(page + "/infoButton");
    game.Until("UISawPuzzleRule");
    game.Wait(0.5);
    EXPECT_EQ(Shown::Marks(game.Find("UISawPuzzleRule"), {"rule1", "rule2"}), rule);
    game.Tap("UISawPuzzleRule/closeButton");
    game.Gone("UISawPuzzleRule");
  };
  showsRule("UINewSlotsPass", "rule1 ");
  game.Tap("Puzzle/Btn");
  game.Until("UISawPuzzle");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UISawPuzzle/progressText"), "4/9");
  EXPECT_EQ(game.Text("Prize0"), "1,000,000K");
  EXPECT_FALSE(game.Sees("NewPuzzle"));
  showsRule("UISawPuzzle", "rule2 ");
  game.Tap("UISawPuzzle/closeButton");
  game.Gone("UISawPuzzle");
  std::int64_t before = Coins();
  CollectAll("right", "collectButton");
  EXPECT_EQ(Coins(), before + kLeast + (2 + 4) * kFree);
  ExpectLevels(5, 5, 0, false);

  game.Tap("UnLockPassBtn");
  game.Until("UINewSlotsPassBuy");
  EXPECT_EQ(game.Text("BuyValue"), "$9.99");
  EXPECT_EQ(game.Text("UINewSlotsPassBuy/timeTxt"), game.Text("UINewSlotsPass/timeTxt"));
  EXPECT_EQ(Shown::Marks(game.Find("UINewSlotsPassBuy"), {"Early", "Late"}), "Late ");
  const auto all = Shown::Rows(game.Find("plusArea"));
  EXPECT_EQ(all.size(), 20U + 3 + 4) << "coins, some diamonds, and some time of double experience";
  EXPECT_EQ(Shown::Words(*all.front(), "Info"), "45") << "the 21st gift comes first: diamonds of level 15";
  before = Coins();
  BuyIt();
  EXPECT_EQ(Coins(), before + 12'000'000);
  ExpectLevels(5, 5, 0, true);
  sounds.Expect({"newslotspass_unlock"});
  before = Coins();
  CollectAll("left", "collect");
  EXPECT_EQ(Coins(), before + (1 + 2 + 3 + 4 + 5) * kPlus);
  ExpectLevels(5, 5, 5, true);
  TriggerEvents("machine stars 16\n");
  game.Wait(10);
  ExpectLevels(6, 5, 5, true);
  EXPECT_EQ(Passes().GetUnclaimedPass(kMachine), 2);
}

// The fifth mission counts all bets, and the sixth one only those above 10,000.
TEST_F(MachinePass, TheNextMissionSaysAtOnceThatItNeedsAHigherBet) {
  LogIn("machine missions 4\n");
  Enter();
  const Ref<IBetSystem> bets = GameApp::Interface().GetSystem<IBetSystem>();
  bets->SetCurBet(bets->BetList().front(), false);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("ToolNewSlots/lockobj"));
  ReplaceFile(files + "/next_spins.txt", "win 20\n");
  game.Tap("ButtonSpin");
  game.Until("ToolNewSlotsTips/betTxt", 60);
  EXPECT_TRUE(game.Sees("ToolNewSlots/lockobj"));
}

// Six missions are done. The seventh one only counts bets above 10,000.
TEST_F(MachinePass, AMissionCountsNoLowerBetsThanItSays) {
  LogIn("machine missions 6\n");
  Enter();
  const Ref<IBetSystem> bets = GameApp::Interface().GetSystem<IBetSystem>();
  bets->SetCurBet(bets->BetList().front(), false);
  ASSERT_LE(bets->GetCurBet(), 10'000);
  Spin("nothing\n");
  OpenTools(game);
  game.Wait(1);
  EXPECT_TRUE(game.Sees("ToolNewSlots/lockobj"));
  EXPECT_EQ(game.Text("ToolNewSlots/ProTxt"), "0%");
  const std::int64_t asked = Passes().GetCurMissionBet(kMachine);
  EXPECT_EQ(asked, *std::ranges::find_if(bets->BetList(), [](std::int64_t bet) { return bet > 10'000; }));
  const auto told = [this] { return Shown::Marks(game.Find("ToolNewSlotsTips"), {"missionPart", "betPart"}); };
  bets->SetCurBet(asked, false);
  game.Until("ToolNewSlotsTips/betTxt");
  EXPECT_FALSE(game.Sees("ToolNewSlots/lockobj"));
  EXPECT_EQ(told(), "betPart ");
  EXPECT_EQ(game.Text("ToolNewSlotsTips/betTxt"),
            "Missions count with a bet of\n" + Coins::TransGoldValue(asked, 9) + " or more");
  bets->SetCurBet(bets->BetList().back(), false);
  game.Until("ToolNewSlotsTips/missionDes");
  EXPECT_EQ(told(), "missionPart ");
  EXPECT_EQ(game.Text("ToolNewSlotsTips/missionDes"), Passes().GetMissionDes(kMachine));
  EXPECT_EQ(game.Text("ToolNewSlotsTips/missionStarTxt"), FormatText("+{0}", Passes().GetCurMissionStars(kMachine)));
  bets->SetCurBet(asked, false);
  game.Wait(1);
  Spin("nothing\n");
  OpenTools(game);
  game.Wait(1);
  EXPECT_EQ(game.Text("ToolNewSlots/ProTxt"), "2%");
  Time::SetWallMillis((Passes().GetThemeLastTimeNo10(kMachine) - 3) * 1000);
  EXPECT_TRUE(game.Sees("ToolNewSlots"));
  game.Wait(6);
  const Ref<IThemeToolSystem> column = GameApp::Interface().GetSystem<IThemeToolSystem>();
  // The button of an ended pass is removed when the column of buttons is shown again.
  for (const bool isShown : {false, true}) column->ShowThemeTool(isShown);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("ToolNewSlots")) << "the pass has ended";
}

// The stars are enough for two levels beyond the last one, so the last level's plus reward is paid three times.
TEST_F(MachinePass, APurchasePaysAllLevelsReachedSoFar) {
  constexpr std::int64_t kFree = 5'640'000, kPlus = 57'000'000 + 3 * 15'000'000;
  LogIn("machine stars 720\n");
  Passes().OpenNewSlotsPass(kMachine);
  game.Until("UINewSlotsPass");
  game.Wait(6);
  EXPECT_EQ(game.Text("Board/goldTxt"), "45B") << "the gift for every 50 further stars";
  EXPECT_EQ(game.Text("Board/passTxt"), "20/50") << "the bar has been filled twice";
  std::int64_t before = Coins();
  game.Tap("level20/right/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  game.Tap("collectButton");
  CollectAward();
  EXPECT_EQ(Coins(), before + kFree);

  game.Tap("UnLockPassBtn");
  BuyIt();
  before = Coins();
  EXPECT_FALSE(game.Sees("UnLockPassBtn"));
  EXPECT_EQ(game.Text("UINewSlotsPass/level20/left/award/cell0/Info"), Coins::TransSymbolValue(2 * 3 * 15'000'000, 3))
      << "the repeated gift, at the player's level";
  EXPECT_EQ(Passes().GetUnclaimedPass(kMachine), 20 + 2);
  game.Tap("level20/left/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  EXPECT_EQ(Shown::Words(*Shown::Rows(game.Find("compUp/Rewards")).back(), "Info"), "90B")
      << "the last level's gift, two more times";
  game.Tap("UINewSlotsPassCollect/collect");
  CollectAward();
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 3 * kPlus) << "at the player's level";
  EXPECT_EQ(Shown::Marks(game.Find("UINewSlotsPass/level20"), {"left/Ready", "left/Done"}), "")
      << "the last gift can be won again";
  EXPECT_EQ(Passes().GetUnclaimedPass(kMachine), 0);
  game.Tap("UINewSlotsPass/CloseBtn");
  game.Gone("UINewSlotsPass");
}

TEST_F(MachinePass, AfterAllMissionsTheNextPassStartsAndTheOldOneIsKept) {
  LogIn("machine missions 15\n");
  Enter();
  Spin("nothing\n");
  ASSERT_EQ(Passes().CycleCount(kMachine), 2);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 20 times");
  OpenFromTheMachine();
  EXPECT_EQ(game.Text("Board/passTxt"), "0/11");
  const auto gift = [this] { return game.Text("UINewSlotsPass/level2/right/award/cell0/Info"); };
  EXPECT_EQ(gift(), "200M") << "twice as much as in the first round";
  EXPECT_FALSE(game.Sees("RightButton"));
  game.Tap("LeftButton");
  game.Wait(6);
  EXPECT_FALSE(game.Sees("LeftButton"));
  EXPECT_EQ(gift(), "100M");
  const std::int64_t before = Coins();
  game.Tap("level20/right/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  game.Tap("collectButton");
  CollectAward();
  EXPECT_EQ(Coins(), before + 5'640'000);
  TriggerEvents("machine stars 650\n");
  game.Wait(2);
  EXPECT_EQ(game.Text("Board/goldTxt"), "90B") << "the gift for every 50 further stars";
}

TEST_F(MachinePass, TheNinthCardCompletesTheJigsaw) {
  constexpr std::int64_t kPrize = 1'000'000;
  LogIn("machine cards 8\n");
  Enter();
  const auto isNew = [this] { return WinACard(), game.Wait(1.7), game.Sees("UISawPuzzle/progressText"); };
  while (!isNew()) game.Gone("UISawPuzzle");  // the card was a duplicate: wins another one
  const std::int64_t before = Coins();
  EXPECT_EQ(game.Text("UISawPuzzle/progressText"), "8/9");
  EXPECT_FALSE(game.Sees("UISawPuzzle/rewardRoot")) << "a new card brings no coins";
  for (int card = 1; card <= 9; ++card)
    EXPECT_EQ(Shown::Marks(game.Find("UISawPuzzle/Card" + std::to_string(card)), {"showNormal", "showGrey"}),
              card < 9 ? "showNormal " : "showGrey ");
  Rect card;
  for (; game.Sees("NewPuzzle"); game.Wait(0.01)) card = game.Find("NewPuzzle").WorldRect();
  EXPECT_TRUE(game.Find("UISawPuzzle/Card9").WorldRect().Contains(card.Center())) << "the card flies to its place";
  game.Wait(0.8);
  EXPECT_EQ(Shown::Marks(game.Find("UISawPuzzle/Card9"), {"showNormal", "showGrey"}), "showNormal ");
  EXPECT_EQ(game.Text("UISawPuzzle/progressText"), "9/9");
  game.Until("UISawPuzzle/winEffect", 3);
  CollectAward();
  game.Gone("UISawPuzzle");
  EXPECT_EQ(Coins(), before + kPrize);
  NewSlotsPassSystem::Instance().OpenSawPuzzle(kMachine);
  game.Until("UISawPuzzle");
  EXPECT_EQ(game.Text("UISawPuzzle/lHow"), "Further pieces become coins.");
}

TEST_F(MachinePass, ADuplicateCardBecomesCoins) {
  constexpr std::int64_t kSpin = 30'000;  // coins for a duplicate card, as many as a spin costs
  LogIn("");
  Enter();
  TriggerEvents("machine cards 9\n");
  game.Wait(2);
  WinACard();
  const auto shown = [] { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); };
  EXPECT_EQ(Coins() - shown(), kSpin);
  game.Wait(2.4);
  EXPECT_EQ(Shown::Marks(game.Find("UISawPuzzle"), {"SawPuzzle", "rewardRoot"}), "rewardRoot ");
  EXPECT_EQ(game.Text("UISawPuzzle/rewardText"), "30M");
  game.Gone("UISawPuzzle", 3);
  game.Wait(2);
  EXPECT_EQ(shown(), Coins());
}

TEST_F(MachinePass, CoinsForADuplicateCardAreShownAfterALogoutMeanwhile) {
  LogIn("");
  Enter();
  TriggerEvents("machine cards 9\n");
  game.Wait(2);
  WinACard();
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  EXPECT_EQ(game.Text("UIAward/Title"), "JIGSAW");
}

TEST_F(MachinePass, ReentryDuringAFeatureStillBringsItsCard) {
  LogIn("");
  Enter();
  ReplaceFile(files + "/next_spins.txt", "bonus 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10068", 30);
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1068", 60);
  game.Wait(3);
  game.Tap("GameEntry_1068/BtnEntry");
  SeeTheCard();
  game.Gone("UISawPuzzle", 10);
}

TEST_F(MachinePass, UnclaimedGiftsComeByMailAtTheEnd) {
  constexpr std::int64_t kWeeks = 5 * kWeekMillis;
  LogIn("machine stars 700\n");
  const std::int64_t before = Coins();
  Time::SetWallMillis(Time::WallMillis() + kWeeks);
  TriggerEvents("signed 2 1 0\n");  // marks that day's login reward as collected, so that it doesn't open
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1068", 60);
  game.Wait(3);
  EXPECT_EQ(Coins(), before);
  const auto& mails = GameApp::Interface().GetModel<MailModel>()->Mails;
  const auto mail = std::ranges::find_if(mails, [](const auto& each) { return each.second->title == "Machine pass"; });
  ASSERT_NE(mail, mails.end());
  EXPECT_EQ(mail->second->packages.at(0)->num, 5'640'000);
  EXPECT_EQ(Passes().Cycle(kMachine, 0).lv, 0);
}

struct LockedMachine : MachinePass {
  LockedMachine()
      : MachinePass(R"({"NewSlotsLock": {"LockDay": 3, "TotalTime": 28,
                        "NewSlotsTimes": [{"ThemeID": 1068, "StartTime": -1}]}})") {}
};
TEST_F(LockedMachine, OpensForThoseWhoHaveItsPass) {
  LogIn("");
  game.Tap("GameEntry_1068/PassLockBtn");
  game.Until("UINewSlotsPassBuy");
  EXPECT_EQ(game.Text("BuyValue"), "$14.99");
  EXPECT_EQ(Shown::Marks(game.Find("UINewSlotsPassBuy"), {"Early", "Late"}), "Early ");
  EXPECT_EQ(game.Text("UINewSlotsPassBuy/totalValue"), "$199");
  EXPECT_THAT(game.Text("TipsDays"), testing::HasSubstr(">1 day<")) << "others can play it in 31 hours";
  BuyIt();
  Enter();
}
// The machine opens for all players while the page that sells its pass is open. From then on the pass costs less.
struct OpeningMachine : MachinePass {
  OpeningMachine()
      : MachinePass(R"({"NewSlotsLock": {"LockDay": 2, "TotalTime": 28,
                        "NewSlotsTimes": [{"ThemeID": 1068, "StartTime": -1}]}})") {}
};
TEST_F(OpeningMachine, ItsPassIsSoldAtTheShownPrice) {
  LogIn("midnight 40\n");
  game.Tap("GameEntry_1068/PassLockBtn");
  game.Until("UINewSlotsPassBuy");
  EXPECT_EQ(game.Text("BuyValue"), "$14.99");
  EXPECT_THAT(game.Text("TipsDays"), testing::HasSubstr(">1 hour<"));
  game.Until([&] { return game.Text("BuyValue") == "$9.99"; }, 60);
  EXPECT_EQ(Shown::Marks(game.Find("UINewSlotsPassBuy"), {"Early", "Late"}), "Late ");
  EXPECT_EQ(Passes().GetNewSlotsPassPrice(kMachine), 9.99);
}
// A payment may arrive after a restart of the game. So the test pays while the page that sells the pass is closed.
TEST_F(LockedMachine, OpensEvenIfThePassIsPaidLate) {
  LogIn("");
  EXPECT_TRUE(game.Sees("GameEntry_1068/PassLockBtn"));
  GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(Passes().Product(kMachine), "", 0);
  CollectAward();
  game.Until("UITreasureFirstGet");
  LayerManager::CloseAllPanel({"UITreasureFirstGet"});
  game.Gone("GameEntry_1068/PassLockBtn");
}

}  // namespace
