// The piggy machine's meter and map, tested without the rest of the machine.

#include "api/bets.h"
#include "api/user.h"
#include "app/scene/screen_system.h"
#include "engine/driver.h"
#include "piggy_fixture.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/ui_collect.h"
#include "themes/theme10001/ui_map.h"
#include "ui/coins/coins.h"
#include "ui/panels/open_panels.h"

namespace {

struct WithContent {
  std::string content = Folders::Content();
};

struct PiggyMap_10001 : WithContent, BoardFixture, PiggyAnswer {
  GameApp& game = GameApp::Interface();
  Driver player;
  Ref<UICollect_10001> meter;

  PiggyMap_10001() {
    Folders::SetContent(content);
    Say(Slot2::TPiggyMapInfo{.avgBet = 30000, .mapNeedCredits = 40});
    slot->UnLockBgCoin = 30000;
    slot->BetList({10000, 30000, 60000});
    slot->SpinResult = Slot2::Rsp_Spin{};
  }
  void OpenMeter() {
    Node* const place = Node::Create("TranCollect", UIKit::Root().GetTransform(UILevel::Common));
    place->anchoredPosition = {0, 350};
    meter = ResLoader::Allocate(*place)->Instantiate<UICollect_10001>("UICollect_10001", place);
  }
  float Fill() { return player.Find("collectCoinProgressImage").Get<Image>()->fillAmount; }
  Task<> End(Task<> step) {
    co_await step;
    story += "on";
  }
  Task<> Walk() {
    co_await meter->Advance(0.5F);
    co_await meter->LeaveMap();
    story += "on";
  }
  // Returns a sign for each step of the map. "+": the player has reached the step.
  std::string Steps() {
    std::string steps;
    for (int step = 1; step <= kMapSteps; ++step) {
      const Node& item = *UIKit::GetPanel("UIMap_10001")->node->FindDeep("map_item" + std::to_string(step));
      const Node* const house = item.Find("build_ani/Image");
      const bool isReached = house ? house->Get<Image>()->color != Color{} : item.Find("state1")->ActiveSelf();
      steps += isReached ? '+' : '-';
    }
    return steps;
  }
};

TEST_F(PiggyMap_10001, TheMeterShowsTheProgressAndTheNextStep) {
  const struct {
    int credits, needed, stage, picture;
    float filled;
  } kCases[] = {{0, 0, 0, 0, 0},       {10, 40, 2, 1, 0.25F}, {50, 40, 3, 0, 1},    {20, 40, 6, 2, 0.5F},
                {20, 40, 11, 3, 0.5F}, {20, 40, 17, 4, 0.5F}, {20, 40, 18, 0, 0.5F}};
  OpenMeter();
  for (const auto& c : kCases) {
    Say(Slot2::TPiggyMapInfo{.stage = c.stage, .mapCredits = c.credits, .mapNeedCredits = c.needed});
    game.SendEvent(MapStepEvent{});
    EXPECT_FLOAT_EQ(Fill(), c.filled) << c.stage;
    for (int i = 0; i < 5; ++i) EXPECT_EQ(player.Sees("nextLevelImage" + std::to_string(i)), i == c.picture) << c.stage;
  }
}

TEST_F(PiggyMap_10001, APressRaisesTheBetOrExplainsTheMeter) {
  MakeBoard(5);
  const Ref<IBetSystem> bets = game.GetSystem<IBetSystem>();
  game.GetModel<IUserModel>()->Gold(10'000'000);
  OpenMeter();
  slot->SpinResult.clear();  // ends the last turn
  EXPECT_TRUE(player.Sees("ObjectLockTip"));
  board->InSpin = true;
  player.Tap("ButtonUnLock");
  EXPECT_EQ(bets->GetCurBet(), 10000);
  board->InSpin = false;
  player.Tap("ButtonUnLock");
  EXPECT_EQ(bets->GetCurBet(), 30000);
  EXPECT_FALSE(player.Sees("ObjectLockTip"));
  player.Until("collectTipNode", 1);
  Run(1);
  player.Tap("ButtonUnLock");
  player.Gone("collectTipNode", 1);
  player.Tap("ButtonUnLock");
  player.Until("collectTipNode", 1);
  bets->SetCurBet(10000, false);
  player.Gone("collectTipNode", 1);
  EXPECT_TRUE(player.Sees("ObjectLockTip"));

  // The meter now needs a higher bet than the player can choose.
  slot->UnLockBgCoin = 90000;
  player.Tap("ButtonUnLock");
  EXPECT_EQ(bets->GetCurBet(), 10000);
}

// The meter must also fill if the next reply arrives while coins still fly to the meter.
TEST_F(PiggyMap_10001, CoinsFillTheMeterWhileTheMachineGoesOn) {
  MakeBoard(5);
  Land({{2001, 1, 2}, {1, 2, 2003}, {1, 2, 3}, {1, 2, 3}, {1, 2, 3}});
  RunToTheEnd();
  OpenMeter();
  const struct {
    std::int64_t bet;
    std::vector<int> features;
    double goesOn, fills;
    float filled;
  } kCases[] = {{10000, {1}, 0.3, 0.3, 0.5F}, {30000, {1}, 0.3, 1.2, 0.5F}, {30000, {1, 3}, 1.2, 1.2, 1}};
  for (const auto& c : kCases) {
    game.GetSystem<IBetSystem>()->SetCurBet(c.bet, false);
    Say(Slot2::TPiggyMapInfo{.mapNeedCredits = 40});
    game.SendEvent(MapStepEvent{});
    Say(Slot2::TPiggyMapInfo{.mapCredits = 20, .mapNeedCredits = 40});
    slot->SpinResult = Slot2::Rsp_Spin{};
    slot->SpinResult->featureList = c.features;
    slot->HasBonusGame = c.features.size() > 1;
    End(meter->Collect()).Detach();
    slot->SpinResult.clear();
    Say(Slot2::TPiggyMapInfo{});
    Run(c.goesOn - 0.05);
    EXPECT_EQ(TakeLog(), "");
    Run(0.1);
    EXPECT_EQ(TakeLog(), "on");
    if (c.fills > c.goesOn) {
      EXPECT_EQ(Fill(), 0);
      Run(c.fills - c.goesOn);
    }
    Run(1);
    EXPECT_FLOAT_EQ(Fill(), c.filled);
  }
}

TEST_F(PiggyMap_10001, TheMapShowsTheStepsThatWereReached) {
  const struct {
    int stage;
    const char* steps;
    float piggyY, drawnDown;
    int next;  // number of the next building
    const char* boosters;
  } kCases[] = {{0, "------------------", 419, 0, 3, "0"},
                {5, "+++++-------------", 1560, 869, 7, "2"},
                {7, "+++++++-----------", 2020, 1041, 12, "0"},
                {12, "++++++++++++------", 3070, 1877, 18, "0"},
                {17, "+++++++++++++++++-", 3930, 2910, 18, "5"},
                // At stage 18, the map starts again.
                {18, "------------------", 419, 0, 3, "0"}};
  for (const auto& c : kCases) {
    Say(Slot2::TPiggyMapInfo{.stage = c.stage});
    OpenMap({});
    Run(0.4);
    EXPECT_EQ(Steps(), c.steps);
    const std::string next = "map_item" + std::to_string(c.next);
    EXPECT_EQ(player.Find("user_node").LocalPosition().y, c.piggyY) << c.stage;
    EXPECT_EQ(player.Find("Content").anchoredPosition.y, -c.drawnDown) << c.stage;
    EXPECT_EQ(player.Text(next + "/label_get"), c.boosters) << c.stage;
    player.Tap("BackButton");
    player.Gone("UIMap_10001", 1);
  }
}

TEST_F(PiggyMap_10001, AlsoAWideScreenShowsThePiggyAndItsNextStep) {
  Device().screenWidth = 960, Device().screenHeight = 1280;
  FitPortrait();
  for (int stage = 0; stage < kMapSteps; ++stage) {
    Say(Slot2::TPiggyMapInfo{.stage = stage});
    OpenMap({});
    Run(0.4);
    const Rect screen = UIKit::Root().GetVisibleSize();
    for (const std::string& name : {std::string("user_node"), "map_item" + std::to_string(stage + 1)})
      EXPECT_TRUE(screen.Contains(player.Find(name).Position())) << name << " at " << stage;
    player.Tap("BackButton");
    player.Gone("UIMap_10001", 1);
  }
}

TEST_F(PiggyMap_10001, LargerPiggiesAndAwardsAreShownAtTheNextBuilding) {
  Say(Slot2::TPiggyMapInfo{.avgBet = 30000, .stage = 9, .isOneRow = true, .piggyWinMulti = 3});
  OpenMap({});
  Run(0.4);
  const int usual = ThemeLocalCfg::Instance().NodeAt(12)->coin;
  EXPECT_EQ(player.Text("map_item12/label_piggy_value"), Coins::TransSymbolValue(30000 * (usual + 3), 3));
  EXPECT_TRUE(player.Sees("map_item12/wrong1"));
  EXPECT_TRUE(player.Sees("map_item12/right2"));
  EXPECT_FALSE(player.Sees("map_item12/right3")) << "its box is still closed";
}

TEST_F(PiggyMap_10001, ThePiggyMovesOnAndTheMapCloses) {
  OpenMeter();
  Say(Slot2::TPiggyFreeGame{.mapFg = true});
  Say(Slot2::TPiggyMapInfo{.stage = 18});  // the piggy walks to the last step
  Walk().Detach();
  player.Until("UIMap_10001", 1);
  EXPECT_EQ(Steps(), "+++++++++++++++++-");
  EXPECT_FALSE(player.Sees("BackButton"));
  EXPECT_TRUE(IsCovered());
  Run(4);
  EXPECT_EQ(Steps(), "++++++++++++++++++");
  EXPECT_EQ(TakeLog(), "");
  Run(1.1);
  EXPECT_EQ(TakeLog(), "on");
  EXPECT_FALSE(player.Sees("UIMap_10001"));
  EXPECT_FALSE(IsCovered());

  Walk().Detach();
  Run(1);
  UIKit::CloseAllPanel();
  EXPECT_EQ(TakeLog(), "on");

  OpenMap({});
  Run(0.1);
  Walk().Detach();
  Run(6);
  EXPECT_EQ(TakeLog(), "on");
  EXPECT_FALSE(player.Sees("UIMap_10001"));
}

}  // namespace
