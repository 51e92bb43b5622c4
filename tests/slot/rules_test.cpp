// Tests what machines count and decide, such as bets and free spins. No screen is needed.

#include "../ui/panel_fixture.h"
#include "api/auto_spin.h"
#include "api/bets.h"
#include "api/free_games.h"
#include "api/scene.h"
#include "api/slot.h"
#include "api/social.h"
#include "api/storage.h"
#include "api/user.h"
#include "player/config/qh_model.h"
#include "player/models/account_model.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/machine/anticipation.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/machine_view.h"
#include "slot/models/jackpot_model.h"
#include "slot/net/slot_game_net.h"
#include "slot/systems/jackpot_score.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

struct Rules : PanelFixture {
  Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  Ref<ISlotGameSystem> system = GameApp::Interface().GetSystem<ISlotGameSystem>();
  Ref<IBetSystem> bets = GameApp::Interface().GetSystem<IBetSystem>();
};

TEST_F(Rules, BetsStepInACircleAndOutsidersFindTheirNeighbours) {
  slot->BetList({100, 200, 500});
  const struct {
    std::int64_t from, up, down;
  } kCases[] = {{100, 200, 500}, {200, 500, 100}, {500, 100, 200}, {300, 500, 200}, {600, 600, 500}, {50, 100, 50}};
  for (const auto& c : kCases) {
    bets->SetCurBet(c.from, false);
    bets->ChangeToUpBet();
    EXPECT_EQ(bets->GetCurBet(), c.up) << "up from " << c.from;
    bets->SetCurBet(c.from, false);
    bets->ChangeToDownBet();
    EXPECT_EQ(bets->GetCurBet(), c.down) << "down from " << c.from;
  }
  bets->SetCurBet(200, false);
  slot->BetList({100, 200, 900});
  EXPECT_EQ(bets->GetCurBet(), 200);
  slot->BetList({1000, 2000});
  EXPECT_EQ(bets->GetCurBet(), 1000);
}

TEST_F(Rules, ALockThatAsksForNoBetRaisesNone) {
  slot->BetList({-100, 100});  // a list with an impossible bet, which only a faulty server sends
  RaiseBetTo(0);
  EXPECT_LT(bets->GetCurBet(), 100);
}

TEST_F(Rules, TheServersBetsBeginAtTheMachinesSmallestAndAreNeverNone) {
  slot->MinPosBet = 2;
  slot->SetSlotMachineInfo({.betList = {100, 200, 500}, .defaultBet = 100});
  EXPECT_EQ(slot->BetList(), (std::vector<std::int64_t>{200, 500}));
  EXPECT_EQ(slot->DefaultBet, 200);
  slot->UpdateMachineInfo(PlatEvent::MachineInfo{});
  EXPECT_EQ(slot->BetList(), (std::vector<std::int64_t>{200, 500}));
  slot->UpdateMachineInfo(PlatEvent::MachineInfo{.betList = {1000}});
  EXPECT_EQ(slot->BetList(), std::vector<std::int64_t>{1000});
}

// A game that all players at the machine play together. This one starts when two players have joined (`needProgress`).
struct GameForTwo : AbstractSystem, ISocialSystem {
  bool HasSocialPlaying() const override { return false; }
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override {
    return PlatEvent::SocialCfg{.socialID = 1, .progressType = 1, .needProgress = 2};
  }
  void EnterSocial() override {}
  void ExitSocial() override {}
  void OnInit() override {}
};

TEST_F(Rules, ANewTableCountsThePlayersOfItsTableWideGame) {
  GameApp::Interface().RegisterSystem<ISocialSystem>(new GameForTwo);
  const Ref<ISocialModel> social = GameApp::Interface().GetModel<ISocialModel>();
  SlotGameNet net;
  net.SetArchitecture(GameApp::Interface());
  net.OnGameMessage(3000, msg::Serialize(Slot2::Rsp_NotifyEnterTheme{.betList = {100}}));
  for (int i = 0; i < 3; ++i)
    net.OnGameMessage(5000, msg::Serialize(Slot2::Rsp_NotifyCbSync{.master = Slot2::TCbUser{}}));
  ASSERT_TRUE(social->SocialGameType1);
  EXPECT_EQ(social->SocialGameType1->socialUsers.size(), 2U);
  EXPECT_EQ(social->CBUserCacheList.size(), 1U);
}

TEST_F(Rules, ATurnStartsGoesOnAndFinishes) {
  using enum TURN_SPIN_STATUS;
  const struct {
    E_FEATURE_GAME now;
    std::vector<int> open, finished;
    int left, total;  // number of free spins left, and in total; 0: there is no free game
    TURN_SPIN_STATUS turn;
  } kCases[] = {
      {FeatureMainGame, {1}, {}, 0, 0, Start},   {FeatureFreeGame, {1, 2}, {}, 8, 8, Start},
      {FeatureFreeGame, {1, 2}, {}, 3, 8, Do},   {FeatureFreeGame, {1, 2}, {}, 0, 8, Finish},
      {FeatureFreeGame, {1}, {2}, 0, 8, Finish}, {FeatureBonusGame, {1, 3}, {}, 0, 0, Start},
      {FeaturePickGame, {1, 4}, {}, 0, 0, Do},
  };
  for (const auto& c : kCases) {
    slot->FreeGame.clear();
    if (c.total > 0) slot->FreeGame = Slot2::TFreeGame{.freeSpins = c.left, .totalFreeSpins = c.total};
    EXPECT_EQ(system->GetCurTurnStatus(int(c.now), c.open, c.finished), c.turn) << int(c.now) << ", left " << c.left;
  }
}

TEST_F(Rules, ATurnIsOverWhenOnlyTheMainGameIsLeftInTheList) {
  const struct {
    std::vector<int> features;
    bool isOver;
  } kCases[] = {{{}, true}, {{1}, true}, {{1, 1}, true}, {{1, 2}, false}, {{2, 1}, false}, {{2, 3, 1}, false}};
  for (const auto& c : kCases) {
    slot->SpinResult = Slot2::Rsp_Spin{};
    slot->SpinResult->featureList = c.features;
    EXPECT_EQ(system->CheckIsSpinFinish(), c.isOver);
  }
}

TEST_F(Rules, EachAnswersFeaturesHandOutTheirJackpotsFromTheFirstOn) {
  const auto win = [](std::int64_t coins) { return Slot2::TJpWin{.jpId = 1, .jpWin = coins}; };
  for (const std::int64_t answer : {1, 2}) {
    slot->SpinResult = Slot2::Rsp_Spin{.curMill = answer};
    slot->FreeGame = Slot2::TFreeGame{};
    slot->FreeGame->jpWin = {win(10)};
    slot->BonusGame = Slot2::TBonusGame{};
    slot->BonusGame->jpWin = {win(20), win(30)};
    EXPECT_EQ(system->GetJackpotWin(1, FeatureFreeGame), 10);
    for (const int coins : {20, 30, 0}) EXPECT_EQ(system->GetJackpotWin(1, FeatureBonusGame), coins) << answer;
  }
}

TEST_F(Rules, RespinsEndWithTheirMachine) {
  const Ref<IReSpinGameSystem> respins = GameApp::Interface().GetSystem<IReSpinGameSystem>();
  respins->UpdateFreeTimes(true);
  respins->SetEpicSpin(true);
  GameApp::Interface().GetSystem<ISceneSystem>()->ResetThemeData();
  EXPECT_FALSE(respins->InEpicSpin());
  EXPECT_FALSE(respins->InReSpin());
}

struct HalfSteps : QHModel {
  QHModelData::AutoSpinCfg GetAutoSpinCfg() override {
    QHModelData::AutoSpinCfg cfg;
    cfg.winData.step = cfg.loseData.step = 0.5F;
    cfg.spinData.step = 5;
    return cfg;
  }
};

TEST_F(Rules, AutomaticPlayEndsWhereThePlayerWantedIt) {
  GameApp::Interface().RegisterModel<IQHModel>(new HalfSteps);
  const Ref<IAutoSpinSystem> automatic = GameApp::Interface().GetSystem<IAutoSpinSystem>();
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  automatic->ShowAutoSpin = true;
  const LocalAutoSpinData kTwice{.bDKWin = true, .fWin = 4}, kHalf{.bDKLose = true, .fLose = 1},
      kSpins{.bDKSpin = true, .fSpin = 5};
  const struct {
    LocalAutoSpinData rules;
    int fromMenu, spins;
    std::int64_t coins;
    bool goesOn;
  } kCases[] = {{kTwice, 0, 1, 1999, true}, {kTwice, 0, 1, 2000, false}, {kHalf, 0, 1, 501, true},
                {kHalf, 0, 1, 500, false},  {kSpins, 0, 24, 1000, true}, {kSpins, 0, 25, 1000, false},
                {{}, 0, 1000, 1, true},     {{}, 10, 9, 1000, true},     {{}, 10, 10, 1000, false},
                {{}, -1, 1000, 1, true}};
  for (const auto& c : kCases) {
    user->Gold(1000);
    automatic->AutoSpinData(c.rules);
    automatic->AutoSpinTotalTimes(c.fromMenu);
    automatic->StartAutoSpin();
    automatic->AutoSpinTimes(c.spins);
    user->Gold(c.coins);
    EXPECT_EQ(automatic->CheckCanAutoSpin(), c.goesOn) << "case " << &c - kCases;
  }
}

struct SomeUser : AccountModel {
  std::int64_t id = 1;
  std::int64_t UserID() const override { return id; }
};

TEST_F(Rules, EachPlayerHasSeparateRulesOfAutomaticPlay) {
  SomeUser& player = *new SomeUser;
  GameApp::Interface().RegisterModel<IAccountModel>(&player);
  GameApp::Interface().RegisterModel<IQHModel>(new HalfSteps);
  const Ref<IAutoSpinSystem> automatic = GameApp::Interface().GetSystem<IAutoSpinSystem>();
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  storage->SetDataById("ThemeAutoSpin", LocalAutoSpinData{.bDKSpin = true, .fSpin = 3}, 1);
  storage->SetDataById("ThemeAutoSpin", LocalAutoSpinData{.bDKLose = true, .fLose = 1}, 2);
  EXPECT_TRUE(automatic->AutoSpinData().bDKSpin);
  player.id = 2;
  EXPECT_FALSE(automatic->AutoSpinData().bDKSpin);
  EXPECT_TRUE(automatic->AutoSpinData().bDKLose);
}

TEST_F(Rules, AJackpotStaysWithinItsBounds) {
  JackPotModel& jackpots = dynamic_cast<JackPotModel&>(*GameApp::Interface().GetModel<IJackPotModel>());
  jackpots.TakeConfig(R"({"JPSystemCfg": [{"jp_scene_type": 1, "jp_mul": 10, "incre_base": 500, "incre_min": 0.5,
                          "incre_max": 1.5, "incre_time": 0, "random_min": 0.1}]})");
  constexpr auto kKind = JPSystemType::SlotCash;
  EXPECT_EQ(jackpots.GetJPSystemMinValue(kKind, 1'000'000), 1'600'000);
  EXPECT_EQ(jackpots.GetJPSystemMaxValue(kKind, 1'000'000), 2'600'000);
  EXPECT_EQ(jackpots.GetJPSystemInitValue(kKind, 1'000'000), 1'100'000);
  EXPECT_EQ(jackpots.GetJPSystemMaxValue(kKind, -1), 13'000);
  EXPECT_EQ(jackpots.GetJPMaxMul(1000), 1000);
}

TEST_F(Rules, AJackpotOfAGivenSizeClimbsToItAgainAndAgain) {
  dynamic_cast<JackPotModel&>(*GameApp::Interface().GetModel<IJackPotModel>())
      .TakeConfig(
          R"({"JPSystemCfg": [{"jp_scene_type": 1, "jp_mul": 10, "incre_base": 5000000, "incre_speed": 0.1}]})");
  Node& node = *Node::Create("jackpot");
  const Text& text = *node.Add<Text>();
  GameApp::Interface().GetSystem<IJackPotSystem>()->StartSystemAnimation(JPSystemType::SlotCash,
                                                                         *node.Add<SlotJPScoreChange>(), 1'000'000, 90);
  EXPECT_EQ(text.GetText(), "900,000,000");
  int ends = 0;
  for (int i = 0; i < 400; ++i) {
    Run(0.01);
    ASSERT_TRUE(text.GetText() == "1,000,000,000" || (text.GetText().size() == 11 && text.GetText()[0] == '9'))
        << text.GetText();
    ends += text.GetText() == "1,000,000,000";
  }
  EXPECT_GT(ends, 8) << "more than one climb";
}

TEST(Anticipation, EnoughSymbolsMakeLaterReelsLate) {
  const auto is = [](int wanted) { return [wanted](int symbol) { return symbol == wanted; }; };
  const AnticipationRule scatters{.counts = is(20), .seconds = 1.5F};
  const AnticipationRule bonuses{.counts = is(21), .from = 4, .to = 5, .seconds = 2};
  struct Case {
    std::vector<std::vector<int>> reels;
    std::vector<float> delay;
    std::vector<int> light, sound;
  };
  const Case cases[] = {
      {{{20, 1}, {1, 2}, {1, 20}, {4, 5}, {4, 5}}, {0, 0, 0, 1.5F, 3}, {-1, -1, -1, 0, 0}, {0, -1, 0, -1, -1}},
      {{{20, 1}, {1, 2}, {1, 2}, {4, 5}, {4, 20}}, {0, 0, 0, 0, 0}, {-1, -1, -1, -1, -1}, {0, -1, -1, -1, 0}},
      // Only the third reel turns longer. The last two reels stop after it, so they have the same delay.
      {{{21, 21}, {21, 21}, {21, 21}, {1, 2}, {1, 2}}, {0, 0, 2, 2, 2}, {-1, -1, 1, -1, -1}, {1, 1, 1, -1, -1}},
      {{}, {}, {}, {}}};
  for (const Case& each : cases) {
    const AnticipationPlan plan = Anticipate(each.reels, std::array{scatters, bonuses});
    EXPECT_EQ(plan.delay, each.delay);
    EXPECT_EQ(plan.light, each.light);
    EXPECT_EQ(plan.sound, each.sound);
  }
  const int fromRight[] = {2, 1, 0};
  EXPECT_EQ(Anticipate({{1}, {20}, {20}}, std::array{scatters}, fromRight).light, (std::vector{0, -1, -1}));
}

// Four coins (30) or two scatters (20) start an anticipation. Here, the fourth coin lands before the second scatter, so
// only coins count.
TEST(Anticipation, OnlyOneKindIsWaitedFor) {
  const AnticipationRule scatters{.counts = [](int symbol) { return symbol == 20; }, .seconds = 1.5F};
  const AnticipationRule coins{.counts = [](int symbol) { return symbol == 30; }, .from = 4, .seconds = 1.5F};
  const AnticipationPlan plan =
      AnticipateOneKind({{30, 30, 30}, {30, 20}, {20, 1}, {1, 1}, {1, 1}}, std::array{scatters, coins});
  EXPECT_EQ(plan.light, (std::vector{-1, -1, 1, 1, 1}));
  EXPECT_EQ(plan.delay, (std::vector{0.F, 0.F, 1.5F, 3.F, 4.5F}));
}

TEST(MachineView, TheOpenFeaturesDecideWhatComesNext) {
  using enum E_FEATURE_GAME;
  struct Case {
    E_FEATURE_GAME from;
    std::vector<int> open;
    bool hasFreeBegun;
    E_FEATURE_GAME next;
  };
  for (const Case& each : {Case{FeatureMainGame, {1}, false, FeatureNone},
                           {FeatureMainGame, {1, 2}, false, FeatureFreeGame},
                           {FeatureMainGame, {1, 2, 3}, false, FeatureBonusGame},
                           {FeatureMainGame, {1, 2, 3}, true, FeatureFreeGame},
                           {FeatureMainGame, {1, 2, 3, 4}, false, FeaturePickGame},
                           {FeatureFreeGame, {1, 2, 3}, true, FeatureBonusGame},
                           {FeatureBonusGame, {1, 2}, true, FeatureFreeGame},
                           {FeatureBonusGame, {1, 4}, false, FeaturePickGame},
                           {FeaturePickGame, {1, 2}, false, FeatureFreeGame},
                           {FeatureFreeGame, {1}, true, FeatureNone}})
    EXPECT_EQ(NextState(each.from, each.open, each.hasFreeBegun), each.next) << int(each.from);
}
