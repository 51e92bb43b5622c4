#include "api/client_state.h"
#include "api/game_app.h"
#include "api/mission.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/missions.msg.h"

namespace {

template <class T>
Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}

struct Missions : WholeGame {
  void LogIn(const std::string& events) {
    Player::newcomer.level = 10;
    WholeGame::LogIn(events);
    game.Until("Mission", 60);
    game.Wait(3);
  }
  void Open() {
    game.Tap("Mission/BtnItem");
    game.Until("UIMissionFramework");
    game.Wait(1);
  }
  void Collect(const std::string& button) {
    game.Tap(button);
    game.Until("UIMissionAward");
    game.Wait(1);
    game.Tap("CollectBtn");
    game.Gone("UIMissionAward");
    game.Wait(8);
  }
  static PlatEvent::DailyMission& Daily() { return *Model<IMissionModel>()->DailyMission(); }
};

TEST_F(Missions, ThreeOfThemOpenTheGreatOneAndTheFirstChest) {
  LogIn("missions 3\n");
  const std::int64_t before = Model<IUserModel>()->Gold();
  Open();
  EXPECT_TRUE(game.Sees("bigItem/UnLock"));
  for (const char* const row : {"item0", "item1", "item2"}) Collect(row + std::string("/Btn"));
  EXPECT_FALSE(game.Sees("bigItem/UnLock"));
  EXPECT_EQ(Daily().wmProgress, 30);
  Collect("Award1");
  EXPECT_EQ(Model<IUserModel>()->Gold(), before + 4 * 150'000);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// With the chest that opens by their points.
TEST_F(Missions, OnePressCollectsAllOfTheDay) {
  LogIn("missions 3\n");
  const std::int64_t before = Model<IUserModel>()->Gold();
  Open();
  game.Tap("CollectAll");
  game.Until("UIMissionAward");
  EXPECT_EQ(game.Text("UIMissionAward/Award"), "600,000,000");
  game.Wait(1);
  game.Tap("CollectBtn");
  game.Gone("UIMissionAward");
  game.Wait(8);
  EXPECT_EQ(Model<IUserModel>()->Gold(), before + 4 * 150'000);
  EXPECT_FALSE(game.Sees("LabelDaily/RedNum"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Missions, WhatCameBeforeARefusalIsShown) {
  LogIn("missions 1\n");
  const std::int64_t before = Model<IUserModel>()->Gold();
  Open();
  Daily().missionList[1]->status = MissionStatus::kDone;  // the server knows better
  GameApp::Interface().SendEvent<UpdateDailyMissionInfoEvent>();
  Collect("CollectAll");
  EXPECT_EQ(Model<IUserModel>()->ShownGold(), before + 150'000);
  EXPECT_TRUE(game.Sees("item0/FinishTip"));
  EXPECT_FALSE(game.Sees("item1/Btn"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, ThePageOpensWhereRewardsWait) {
  LogIn("missions week 1\n");
  EXPECT_EQ(game.Text("Mission/RedNum"), "6");
  Open();
  EXPECT_TRUE(game.Sees("UIWeeklyMission"));
  EXPECT_EQ(game.Text("LabelWeekly/RedNum"), "6");
  EXPECT_FALSE(game.Sees("LabelDaily/RedNum"));
}

TEST_F(Missions, TheOneOfTheDayBringsTheGoldKeyThatItShows) {
  LogIn("missions 4\n");
  Open();
  EXPECT_TRUE(game.Sees("bigItem/UITreasureAddShop"));
  game.Tap("bigItem/Btn");
  game.Until("UIMissionAward");
  game.Wait(1);
  game.Tap("CollectBtn");
  game.Until("UITreasureFirstGet");
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Wait(5);
  EXPECT_FALSE(game.Sees("bigItem/UITreasureAddShop"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// The server knows better: the page shows what holds, and stays usable.
TEST_F(Missions, ARefusedRewardLeavesNothingLocked) {
  LogIn("");
  Open();
  Daily().missionList[0]->status = MissionStatus::kDone;
  GameApp::Interface().SendEvent<UpdateDailyMissionInfoEvent>();
  game.Tap("item0/Btn");
  game.Wait(2);
  EXPECT_EQ(Daily().missionList[0]->status, int(MissionStatus::kRunning));
  EXPECT_FALSE(game.Sees("item0/Btn"));
  game.Tap("LabelWeekly");
  game.Until("UIWeeklyMission");
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, AllStepsOfTheWeekAreCollectedAtOnceAndTheNextOnesBegin) {
  LogIn("missions week 1\n");
  const std::int64_t before = Model<IUserModel>()->Gold();
  Open();
  game.Tap("LabelWeekly");
  game.Until("CollectAll");
  game.Tap("CollectAll");
  game.Until("UIAward");
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Wait(8);
  EXPECT_EQ(Model<IUserModel>()->Gold(), before + 6 * 150'000);
  EXPECT_EQ(Model<IMissionModel>()->WeekMission()->missionList[5]->depth, 2);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Missions, HeMayLeaveAPageWhileItsStarsFly) {
  LogIn("missions 3\nmissions week 1\n");
  Open();
  const struct {
    const char *tab, *page, *award, *collect, *left;
  } cases[] = {{"LabelWeekly", "UIWeeklyMission", "UIAward", "BtnCollect", "UIWeeklyMission/item0/Btn"},
               {"LabelDaily", "UIDailyMission", "UIMissionAward", "CollectBtn", "UIDailyMission/item0/Btn"}};
  for (const auto& c : cases) {
    game.Tap(c.tab);
    game.Until(c.page);
    game.Tap("CollectAll");
    game.Until(c.award);
    game.Wait(1);
    game.Tap(c.collect);
    game.Gone(c.award);
    game.Wait(0.3);
    game.Tap("LabelPass");
    game.Wait(0.3);
    EXPECT_TRUE(game.Sees("UIPass")) << c.page;
    game.Wait(3);
    EXPECT_FALSE(game.Sees("UIMissionFramework/Energy(Clone)")) << c.page;  // all have landed
    if (game.Sees("UIPassLevelUp")) game.Tap("UIPassLevelUp/closeBtn");
    game.Gone("UIPassLevelUp");
    game.Tap(c.tab);
    game.Until(c.page);
    EXPECT_FALSE(game.Sees(c.left)) << c.page;
  }
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Missions, TheGuideLeadsFromTheFirstRewardToThePassAndTheWeek) {
  LogIn("");
  int& step = Model<IClientState>()->MissionGude();
  step = 1;
  Open();
  EXPECT_FALSE(game.Sees("UIMissionDailyGuide"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");

  ReplaceFile(Folders::Persistent() + "/next_events.txt", "missions 1\n");
  game.Wait(3);
  step = 1;
  game.Tap("Mission/BtnItem");
  game.Until("UIMissionDailyGuide");
  game.Wait(1);
  game.Tap("item0/Btn");
  game.Until("UIMissionCollectGuide");
  game.Wait(1);
  game.Tap("CollectBtn");
  game.Until("UIMissionFrameGuide");
  game.Wait(1);
  game.Tap("UIPass/collectButton");
  game.Until("UIPassCollect");
  EXPECT_FALSE(game.Sees("UIMissionFrameGuide"));
  game.Wait(1);
  game.Tap("UIPassCollect/collectButton");
  game.Until("UIMissionWeeklyGuide");
  game.Wait(1);
  game.Tap("UIMissionWeeklyGuide/Button");
  game.Gone("UIMissionWeeklyGuide");
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Missions, ANewDayBringsNewOnes) {
  LogIn("missions 3\nmidnight 30\n");
  Open();
  EXPECT_TRUE(game.Sees("item0/Btn"));
  game.Wait(40);
  EXPECT_FALSE(game.Sees("item0/Btn"));
}

TEST_F(Missions, ASpinCountsOnceItIsOver) {
  Player::newcomer.level = 10;
  EnterAMachine("");
  const auto spins = [] { return Model<IMissionModel>()->WeekMission()->missionList[0]->progress[0]; };
  game.Tap("ButtonSpin");
  game.Wait(0.3);
  EXPECT_EQ(spins(), "0");
  game.Wait(8);
  EXPECT_EQ(spins(), "1");
}

// It bears the numbers of the one that is done.
TEST_F(Missions, TheNextStepOfTheWeekBeginsAtNothing) {
  constexpr int kBigWins = 3;
  Player::newcomer.level = 10;
  EnterAMachine("");
  const auto spin = [this](const std::string& result) {
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", result + "\n");
    game.Until([this] { return game.Sees("ButtonSpin") && !Model<ISlotGameModel>()->IsInTurn(); }, 60);
    game.Wait(1);
    game.Tap("ButtonSpin");
    game.Wait(3);
  };
  const auto step = [] { return Model<IMissionModel>()->WeekMission()->missionList[kBigWins]; };
  for (int i = 0; i < 5; ++i) spin("win 8");
  game.Until([&] { return step()->status == MissionStatus::kDone; }, 60);
  GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Weekly);
  game.Until("UIWeeklyMission");
  game.Wait(1);
  game.Tap("CollectAll");
  game.Until("UIAward");
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Wait(8);
  game.Tap("UIMissionFramework/CloseBtn");
  game.Gone("UIMissionFramework");
  spin("nothing");
  spin("nothing");
  game.Wait(8);
  EXPECT_EQ(step()->depth, 2);
  EXPECT_EQ(step()->progress[0], "0");
  EXPECT_EQ(step()->status, int(MissionStatus::kRunning));
}

// His own coins come before packs, and are enough for now.
TEST_F(Missions, WhoRunsOutOfCoinsIsShownWhatWaitsForHim) {
  Player::newcomer.level = 10;
  EnterAMachine("missions 3\n");
  Model<IUserModel>()->Gold(20'000);  // less than his stake
  game.Tap("ButtonSpin");
  game.Until("UIMissionFramework");
  game.Wait(1);
  game.Tap("CollectAll");
  game.Until("UIMissionAward");
  game.Wait(1);
  game.Tap("CollectBtn");
  game.Gone("UIMissionAward");
  game.Wait(8);
  game.Tap("UIMissionFramework/CloseBtn");
  game.Gone("UIMissionFramework");
  game.Wait(3);
  game.Tap("ButtonSpin");
  game.Until("ButtonStop");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Missions, SayWhatIsToBeDone) {
  LogIn("");
  const struct {
    int event;
    std::vector<std::string> target, progress;
    MissionText place;
    std::string words;
  } cases[] = {
      {1, {"1"}, {"0"}, MissionText::Daily, "Spin 1 time"},
      {1, {"30"}, {"0"}, MissionText::Weekly, "Spin 30 times"},
      {5, {"2000000"}, {"0"}, MissionText::Daily, "Win 2B coins in total"},
      {7, {"10", "500"}, {"3", "420"}, MissionText::Daily, "Win 500 coins within 10 spins, 80 to go"},
      {7, {"10", "500"}, {"3", "620"}, MissionText::Daily, "Win 500 coins within 10 spins, 0 to go"},
      {9, {"2"}, {"0"}, MissionText::Quest, "Play the Wolf Run 2 times"},
      {19, {"2", "7"}, {"0"}, MissionText::Quest, "Trigger the bonus 2 times"},
      {999, {"2"}, {"0"}, MissionText::Daily, ""},
  };
  for (const auto& c : cases) {
    PlatEvent::MissionInfo mission{.eventID = c.event, .missionID = 1, .missionDesc = "Wolf Run"};
    mission.target = c.target;
    mission.progress = c.progress;
    std::string words = GameApp::Interface().GetSystem<IMissionSystem>()->GetConfidtionStr(mission, c.place);
    for (std::size_t tag = 0; (tag = words.find('<')) != words.npos;) words.erase(tag, words.find('>') - tag + 1);
    EXPECT_EQ(words, c.words);
  }
}

}  // namespace
