#include "api/client_state.h"
#include "api/game_app.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/slot.h"
#include "api/user.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/missions/mission_events.h"
#include "flight.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/features/mission_counts.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

template <class T>
Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}

struct Missions : GameFixture {
  void LogIn(const std::string& events) {
    Player::newcomer.level = 10;
    GameFixture::LogIn(events);
    game.Until("Mission", 60);
    game.Wait(3);
  }
  void Open() {
    game.Tap("Mission/BtnItem");
    game.Until("UIMissionFramework");
    game.Wait(1);
  }
  // Presses a button that collects a reward, and returns the text of the reward's dialog.
  std::string Collect(const std::string& button) {
    game.Tap(button);
    game.Until("UIMissionAward");
    game.Wait(1);
    std::string words = WordsIn(game, "UIMissionAward");
    game.Tap("CollectBtn");
    game.Gone("UIMissionAward");
    game.Wait(10);
    const Node& points = game.Find("UIDailyMission/point");
    EXPECT_FALSE(std::ranges::any_of(points.Children(), &Node::ActiveSelf)) << "all points have landed";
    return words;
  }
  void Spin(const std::string& result) {
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", result + "\n");
    game.Until([this] { return game.Sees("ButtonSpin") && !Model<ISlotGameModel>()->IsInTurn(); }, 60);
    game.Wait(1);
    SpinOnce(game, 1);
  }
  static PlatEvent::DailyMission& Daily() { return *Model<IMissionModel>()->DailyMission(); }

  // --- The pages, compared with the server's data ---

  static msg::Sub<PlatEvent::Rsp_GetMissionInfo> Kept() {
    Database base(Folders::Persistent() + "/players.db");
    const auto rows = base.Run("SELECT bytes FROM notes WHERE name = ?", {"missions"});
    return msg::Parse<PlatEvent::Rsp_GetMissionInfo>(std::get<std::string>(rows.at(0).at(0)));
  }
  static std::string Short(std::int64_t coins) { return Coins::TransGoldValue(coins, 3); }
  static std::string TaskOf(const PlatEvent::MissionInfo& mission) {
    using namespace MissionCounts;
    const std::int64_t all = std::stoll(mission.target[0]);
    const std::string count = IsCoins(mission.eventID) ? Short(all) : std::to_string(all),
                      times = count + (all == 1 ? " time" : " times");
    switch (mission.eventID) {
      case kSpin:
        return "Spin " + times;
      case kBigWin:
        return "Hit a Big Win " + times;
      case kBetCoins:
        return "Bet " + count + " coins in total";
      case kWinCoins:
        return "Win " + count + " coins in total";
      case kFreeGames:
        return "Trigger free games " + times;
      default:
        return "Use " + count + " items in Merge Game";
    }
  }
  void ExpectRow(const std::string& row, const PlatEvent::MissionInfo& mission) {
    SCOPED_TRACE(row);
    const bool isCollected = mission.status == MissionStatus::kCollected;
    EXPECT_EQ(WordsIn(game, row + "/Confidition"), TaskOf(mission));
    EXPECT_EQ(game.Sees(row + "/FinishTip"), isCollected);
    EXPECT_EQ(game.Sees(row + "/Btn"), mission.status == MissionStatus::kDone);
    EXPECT_EQ(game.Sees(row + "/Value"), mission.status == MissionStatus::kRunning);
    if (mission.status == MissionStatus::kRunning) {
      const std::int64_t done = std::stoll(mission.progress[0]), all = std::stoll(mission.target[0]);
      EXPECT_EQ(game.Text(row + "/Value"), MissionCounts::IsCoins(mission.eventID)
                                               ? std::to_string(done * 100 / all) + "%"
                                               : std::to_string(done) + "/" + std::to_string(all));
      EXPECT_FLOAT_EQ(game.Find(row + "/Fill").Get<Image>()->fillAmount, float(done) / float(all));
    }
    EXPECT_EQ(game.Sees(row + "/Award"), !isCollected);
    if (isCollected) return;
    EXPECT_EQ(game.Text(row + "/Award"), std::to_string(*mission.point));
    const std::string more = row == "legendItem"        ? ", " + std::to_string(*mission.missionPoint)
                             : mission.propList.empty() ? ""
                                                        : ", +30Mins";
    EXPECT_EQ(WordsIn(game, row + "/nItemList"), Short(mission.coin) + more);
  }
  void ExpectDaily() {
    const auto daily = Kept()->dMission;
    const char* const rows[] = {"item0", "item1", "item2", "bigItem"};
    for (std::size_t i = 0; i < std::size(rows); ++i) ExpectRow(rows[i], *daily->missionList[i]);
    EXPECT_EQ(game.Sees("bigItem/UnLock"), daily->bigUnlock == 0);
    EXPECT_EQ(game.Sees("legendItem"), bool(daily->legendMData));
    if (daily->legendMData) ExpectRow("legendItem", *daily->legendMData->legendMission);
    for (int i = 0; i < 3; ++i) {
      const std::string chest = "Award" + std::to_string(i + 1);
      const int goal = daily->wmTarget[std::size_t(i)];
      EXPECT_EQ(game.Text(chest + "/Goal"), std::to_string(goal));
      EXPECT_EQ(game.Sees(chest + "Get"), HasBit(daily->dSt, i)) << chest;
      EXPECT_EQ(game.Sees(chest + "/State"), !HasBit(daily->dSt, i)) << chest;
    }
    const auto chest = [this](const char* name) { return game.Find(name).WorldRect().Center().x; };
    EXPECT_NEAR((chest("Award2") - chest("Award1")) / (chest("Award3") - chest("Award1")), 60.F / 150, 0.01)
        << "each chest is on the bar where it is reached";
    EXPECT_EQ(game.Text("UIDailyMission/Process"), std::to_string(*daily->wmProgress) + "/180");
  }
  void ExpectWeekly() {
    const auto weekly = Kept()->wMission;
    std::set<std::string> pictures;
    int done = 0;
    bool waits = false;
    for (std::size_t i = 0; i < 6; ++i) {
      const std::string row = "item" + std::to_string(i);
      const auto& mission = *weekly->missionList[i];
      const bool isCollected = mission.status == MissionStatus::kCollected;
      ExpectRow(row, mission);
      pictures.insert(Shown::Picture(game.Find(row), "Content"));
      EXPECT_EQ(WordsIn(game, row + "/ProgressTxt"), isCollected ? "" : "( " + std::to_string(*mission.depth) + "/3 )")
          << row;
      done += mission.depth - 1 + isCollected;
      waits |= mission.status == MissionStatus::kDone;
    }
    EXPECT_EQ(pictures.size(), 6U) << "each kind of mission has its own picture";
    EXPECT_EQ(game.Text("UIWeeklyMission/Process"), std::to_string(done) + "/18");
    EXPECT_FLOAT_EQ(game.Find("UIWeeklyMission/Fill").Get<Image>()->fillAmount, float(done) / 18);
    EXPECT_EQ(game.Sees("WeekChestGet"), weekly->wSt == 1);
    EXPECT_EQ(game.Find("UIWeeklyMission/CollectAll").Get<Button>()->Interactable(), waits);
  }
};

TEST_F(Missions, PagesShowWhatTheServerKeeps) {
  LogIn("activity 16\nmissions 2\nmissions week 3\n");
  Open();
  ExpectDaily();
  for (const char* const button : {"item0/Btn", "item1/Btn"}) {
    EXPECT_EQ(Collect(button), "MISSION COMPLETE, 150,000,000, 10 CHEST POINTS, COLLECT");
    ExpectDaily();
  }
  EXPECT_FALSE(game.Sees("LabelDaily/RedNum"));
  TriggerEvents("missions 5\n");
  game.Wait(4);  // until the great mission is unlocked, and its cover has disappeared
  EXPECT_EQ(game.Text("LabelDaily/RedNum"), "3");
  ExpectDaily();
  EXPECT_EQ(Collect("legendItem/Btn"), "MISSION COMPLETE, 450,000,000, 20 CHEST POINTS, 1 ROYAL STAMP, COLLECT");
  ExpectDaily();
  EXPECT_EQ(Collect("Award1"), "CHEST OPENED, 150,000,000, COLLECT");
  ExpectDaily();
  game.Tap("LabelWeekly");
  game.Wait(1);
  ExpectWeekly();
  game.Tap("UIWeeklyMission/CollectAll");
  game.Until("UIAward");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIAward"), "CONGRATULATIONS, COLLECT, 3,600,000,000, +60, STARS");
  game.Tap("BtnCollect");
  game.Until("UIPassLevelUp");
  EXPECT_EQ(WordsIn(game, "UIPassLevelUp"),
            "PASS LEVEL UP, 6, You have reached a new level!, With the plus pass you get all of these, too:, "
            "2.7B, 2.2B, 1.8B, 1.3B, 900M, 450M, 15, +30Mins, +30Mins, LATER, UNLOCK");
  game.Tap("UIPassLevelUp/closeBtn");
  game.Gone("UIPassLevelUp");
  game.Wait(5);
  ExpectWeekly();
  EXPECT_EQ(game.Text("LabelWeekly/RedNum"), "1");
  const std::int64_t before = ServerValue(), diamonds = ServerValue("diamonds");
  game.Tap("WeekChest");
  CollectAward();
  game.Wait(8);
  EXPECT_EQ(ServerValue() - before, 900'000);
  EXPECT_EQ(ServerValue("diamonds") - diamonds, 100);
  ExpectWeekly();
  EXPECT_FALSE(game.Sees("LabelWeekly/RedNum"));
}

TEST_F(Missions, AStarFliesToThePassAndPointsToTheWeeksChests) {
  const ExpectSounds all{"daily_complete", "daily_light",  "MISSION_fly",
                         "MISSION_hit",    "daily_appear", "daily_collection"};
  LogIn("missions 3\n");
  Open();
  for (const auto& [flying, goal] : {std::pair("Energy(Clone)", "LabelPass"), {"point/icon", "UIDailyMission/Track"}}) {
    const std::string row = flying[0] == 'E' ? "item1" : "item0";
    const Vec2 from = game.Find(row).WorldRect().Center();
    game.Tap(row + "/Btn");
    game.Until("UIMissionAward");
    game.Wait(1);
    game.Tap("CollectBtn");
    const Flight flight(game, flying);
    EXPECT_NEAR(flight.from.y, from.y, 121) << flying;
    EXPECT_LT((game.Find(goal).WorldRect().Center() - flight.to).Length(), 70) << flying;
    game.Wait(6);
  }
}

TEST_F(Missions, TheNextRewardCanBeCollectedWhileAStarFlies) {
  LogIn("missions 3\n");
  const std::int64_t before = Coins();
  Open();
  for (const char* const button : {"item0/Btn", "item1/Btn", "item2/Btn"}) {
    game.Tap(button);
    game.Until("UIMissionAward");
    game.Wait(1);
    game.Tap("CollectBtn");
    game.Until("UIDailyMission/mask");
    game.Until([this] { return !game.Sees("UIDailyMission/mask"); });
  }
  game.Wait(8);
  ExpectDaily();
  EXPECT_EQ(Coins(), before + 3 * 150'000);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, ThreeMissionsUnlockTheBigOneAndTheFirstChest) {
  LogIn("missions 3\n");
  const std::int64_t before = Coins();
  Open();
  Changes all(game, "UIMissionFramework");
  Collect("item0/Btn");
  EXPECT_EQ(all.ReadNew(),
            "item0/Award: gone\n"
            "item0/nItemList/goods0: gone\n"
            "item0/Btn: gone\n"
            "Process: 0/180 -> 10/180\n"
            "Track/Fill: 0% -> 6%\n"
            "FinishTip: there\n"
            "LabelPass/RedTips: there, 1\n"
            "LabelDaily/RedTips/RedNum/Text: 3 -> 2\n");
  Collect("item1/Btn");
  all.ReadNew();
  Collect("item2/Btn");
  EXPECT_EQ(all.ReadNew(),
            "item2/Award: gone\n"
            "item2/nItemList/goods0: gone\n"
            "Btn: gone\n"
            "UnLock: gone\n"
            "Process: 20/180 -> 30/180\n"
            "Track/Fill: 11% -> 17%\n"
            "item2/FinishTip: there\n"
            "LabelPass/RedTips/RedNum/Text: 1 -> 2\n")
      << "the first chest counts instead of the last mission";
  Collect("Award1");
  EXPECT_EQ(all.ReadNew(),
            "Award1/State: gone\n"
            "LabelDaily/RedTips: gone\n"
            "lihe: there\n"
            "Award1Get: there\n");
  EXPECT_EQ(Coins(), before + 4 * 150'000);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, ThePageOpensWithTheDailyMissions) {
  LogIn("missions week 1\n");
  EXPECT_EQ(game.Text("Mission/RedNum"), "6");
  Open();
  EXPECT_TRUE(game.Sees("UIDailyMission"));
  EXPECT_EQ(game.Text("LabelWeekly/RedNum"), "6");
  EXPECT_FALSE(game.Sees("LabelDaily/RedNum"));
}

TEST_F(Missions, ARewardWithALostReplyIsPaid) {
  InjectNetworkFaults();
  LogIn("missions 3\nmissions week 1\n");
  Open();
  for (const auto& [tab, button] :
       {std::pair("LabelDaily", "UIDailyMission/item0/Btn"), {"LabelWeekly", "UIWeeklyMission/CollectAll"}}) {
    game.Tap(tab);
    game.Wait(1);
    const std::int64_t before = ServerValue();
    plan = {.trouble = NetworkFault::Cut, .frame = 1};
    game.Tap(button);
    game.Wait(15);
    EXPECT_GT(ServerValue(), before);
    EXPECT_EQ(Coins(), ServerValue());
    EXPECT_FALSE(game.Sees(button) && game.Find(button).Get<Button>()->Usable()) << button;
  }
}

// The new list of missions is late. Meanwhile, the player looks at another page, and presses the same button again.
TEST_F(Missions, ARewardIsShownOnceEvenIfTheNextMissionsAreLate) {
  InjectNetworkFaults();
  LogIn("missions 1\nmissions week 1\n");
  Open();
  Object replies;
  GameApp::Interface().RegisterEvent<RspCollectMissionEvent>(
      replies, [] { plan = {.trouble = NetworkFault::Late, .frame = 1}; });
  const struct {
    const char *tab, *button, *award, *collect;
  } cases[] = {{"LabelDaily", "UIDailyMission/item0/Btn", "UIMissionAward", "CollectBtn"},
               {"LabelWeekly", "UIWeeklyMission/item0/Btn", "UIAward", "BtnCollect"}};
  for (const auto& c : cases) {
    game.Tap(c.tab);
    game.Wait(1);
    game.Tap(c.button);
    game.Until(c.award);
    game.Wait(0.5);
    game.Tap(c.collect);
    game.Gone(c.award);
    for (const char* const press : {"LabelPass", c.tab, c.button}) game.Tap(press);
    game.Wait(10);
    EXPECT_FALSE(game.Sees(c.award)) << c.tab;
  }
}

TEST_F(Missions, TheBigMissionBringsTheGoldKeyThatItShows) {
  LogIn("missions 4\n");
  Open();
  EXPECT_TRUE(game.Sees("bigItem/UITreasureAddShop"));
  game.Tap("bigItem/Btn");
  game.Until("UIMissionAward");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIMissionAward"), "MISSION COMPLETE, 0.5H DOUBLE XP, 300,000,000, 20 CHEST POINTS, COLLECT");
  game.Tap("CollectBtn");
  game.Until("UITreasureFirstGet");
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Wait(5);
  EXPECT_FALSE(game.Sees("bigItem/UITreasureAddShop"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

// The server refuses the reward. The page then shows the server's state again, and its buttons still work.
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
  const auto& ofWeek = Model<IMissionModel>()->WeekMission()->missionList[0];
  ofWeek->status = MissionStatus::kDone;
  GameApp::Interface().SendEvent<UpdateWeeklyMissionInfoEvent>();
  game.Tap("UIWeeklyMission/item0/Btn");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIWeeklyMission/item0/Btn"));
  EXPECT_EQ(Refused(PlatEvent::COLLECT_MISSION_AWARD), 2U);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, AllStepsOfTheWeekAreCollectedAtOnceAndTheNextOnesBegin) {
  const ExpectSounds turning{"MISSION_overturn", "MISSION_freeze"};
  LogIn("missions week 1\n");
  const std::int64_t before = Coins();
  Open();
  game.Tap("LabelWeekly");
  game.Wait(1);
  Changes all(game, "UIMissionFramework");
  game.Tap("item2/Btn");
  CollectAward();
  game.Wait(8);
  EXPECT_EQ(all.ReadNew(),
            "item2/Btn: gone\n"
            "Process: 0/18 -> 1/18\n"
            "Track/Fill: 0% -> 6%\n"
            "item2/ProgressTxt: ( <color=#ff93a5>1</color>/3 ) -> ( <color=#ff93a5>2</color>/3 )\n"
            "item2/Confidition: Win <color=#9df05a>3B</color> coins in total -> Win <color=#9df05a>9B</color> coins in "
            "total\n"
            "Bar: there, 0%\n"
            "item2/nItemList/goods0/Info: 150M -> 300M\n"
            "LabelPass/RedTips: there, 1\n"
            "LabelWeekly/RedTips/RedNum/Text: 6 -> 5\n");
  game.Tap("CollectAll");
  CollectAward();
  game.Wait(8);
  EXPECT_EQ(Coins(), before + 6 * 150'000);
  EXPECT_EQ(Model<IMissionModel>()->WeekMission()->missionList[5]->depth, 2);
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, TheWeeksChestCanBeOpenedWhileTheLastStarsFly) {
  LogIn("missions week 3\n");
  const std::int64_t before = Coins();
  Open();
  game.Tap("LabelWeekly");
  game.Wait(1);
  game.Tap("CollectAll");
  CollectAward();
  game.Gone("UIAward");
  game.Tap("WeekChest");
  game.Wait(1);
  CollectAward();
  game.Wait(8);
  EXPECT_EQ(Coins(), before + 6 * 600'000 + 900'000);
  EXPECT_TRUE(game.Sees("WeekChestGet"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, APageCanBeLeftWhileItsStarsFly) {
  LogIn("missions 3\nmissions week 1\n");
  Open();
  const struct {
    const char *tab, *page, *press, *award, *collect, *left;
  } cases[] = {{"LabelWeekly", "UIWeeklyMission", "CollectAll", "UIAward", "BtnCollect", "UIWeeklyMission/item0/Btn"},
               {"LabelDaily", "UIDailyMission", "UIDailyMission/item0/Btn", "UIMissionAward", "CollectBtn",
                "UIDailyMission/item0/Btn"}};
  for (const auto& c : cases) {
    game.Tap(c.tab);
    game.Until(c.page);
    game.Tap(c.press);
    game.Until(c.award);
    game.Wait(1);
    game.Tap(c.collect);
    game.Gone(c.award);
    game.Wait(0.3);
    game.Tap("LabelPass");
    game.Wait(0.3);
    EXPECT_TRUE(game.Sees("UIPass")) << c.page;
    game.Wait(3);
    // "Energy(Clone)" is a star that flies to the pass. By now, all stars have arrived.
    EXPECT_FALSE(game.Sees("UIMissionFramework/Energy(Clone)")) << c.page;
    if (game.Sees("UIPassLevelUp")) game.Tap("UIPassLevelUp/closeBtn");
    game.Gone("UIPassLevelUp");
    game.Tap(c.tab);
    game.Until(c.page);
    EXPECT_FALSE(game.Sees(c.left)) << c.page;
  }
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, TheGuideLeadsFromTheFirstRewardToThePassAndTheWeek) {
  const ExpectSounds all{"common_guide_pop"};
  LogIn("");
  const Ref<IClientState> state = Model<IClientState>();
  state->MissionGude(1);
  Open();
  EXPECT_FALSE(game.Sees("UIMissionDailyGuide"));
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");

  TriggerEvents("missions 1\n");
  game.Wait(3);
  state->MissionGude(1);
  game.Tap("Mission/BtnItem");
  game.Until("UIMissionDailyGuide/root");
  EXPECT_TRUE(game.Sees("UIMissionDailyGuide/nFinger"));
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
  CollectAward();
  game.Until("UIMissionWeeklyGuide");
  game.Wait(1);
  game.Tap("UIMissionWeeklyGuide/Button");
  game.Gone("UIMissionWeeklyGuide");
  game.Tap("CloseBtn");
  game.Gone("UIMissionFramework");
}

TEST_F(Missions, ANewDayBringsNewMissions) {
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

TEST_F(Missions, ButtonsBesideTheReelsShowTheProgress) {
  Player::newcomer.level = 23;
  EnterAMachine("knows the game\n");
  OpenTools(game);
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "ToolMission"), "0/4");
  EXPECT_EQ(WordsIn(game, "ToolGrowthFund"), "23/25");
  TriggerEvents("levels 1\nmissions 2\n");
  game.Until([this] { return WordsIn(game, "ToolGrowthFund") == "24/25"; });
  game.Until([this] { return WordsIn(game, "ToolMission") == "COLLECT, 2"; });
  EXPECT_FALSE(game.Sees("ToolMission/CountDown"));
  for (const auto& mission : Daily().missionList) mission->status = MissionStatus::kCollected;
  game.Until("ToolMission/CountDown");
  EXPECT_THAT(WordsIn(game, "ToolMission"), testing::HasSubstr("4/4"));
}

TEST_F(Missions, TheButtonBesideTheReelsIsRightEvenIfTheNoticeIsLost) {
  Player::newcomer.level = 24;
  InjectNetworkFaults();
  EnterAMachine("knows the game\n");
  OpenTools(game);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  TriggerEvents("missions 2\n");
  game.Until([this] { return WordsIn(game, "ToolMission") == "COLLECT, 2"; });
}

// From half of the mission on, a tip shows its progress. The tip opens at the end of the next spin.
TEST_F(Missions, ATipShowsTheProgressOfADailyMission) {
  constexpr int kWinCoins = 1;
  Player::newcomer.level = 10;
  EnterAMachine("");
  const auto percent = [] {
    const auto mission = Kept()->dMission->missionList[kWinCoins];
    return std::stoll(mission->progress[0]) * 100 / std::stoll(mission->target[0]);
  };
  while (percent() < 50) {
    Spin("win 5 10");
    EXPECT_FALSE(game.Sees("MissionTips")) << percent();
  }
  const std::string half = "Win 1,000M coins in total, " + std::to_string(percent()) + "%";
  Spin("nothing");
  game.Until("MissionTips");
  EXPECT_EQ(WordsIn(game, "MissionTips"), half);
  while (percent() < 100) Spin("win 8");
  Spin("nothing");
  game.Until("MissionTips");
  EXPECT_EQ(WordsIn(game, "MissionTips"), "Daily Mission Completed!");
}

TEST_F(Missions, AHolidayAddsItsPointsToEachDailyMission) {
  LogIn("activity 16\nmissions 1\nholiday 4\n");
  GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Daily);
  game.Until("UIMissionFramework");
  game.Wait(1);
  const auto points = [this] {
    std::string all;
    for (const std::string row : {"item0", "item1", "item2", "bigItem", "legendItem"})
      all += Shown::Words(game.Find("UIMissionFramework/" + row), "lCount") + " " +
             Shown::Marks(game.Find("UIMissionFramework/" + row), {"nGood"}) + "; ";
    return all;
  };
  EXPECT_EQ(points(), "10 nGood ; 10 nGood ; 10 nGood ; 20 nGood ; 30 nGood ; ");
  Collect("item0/Btn");
  EXPECT_EQ(points(), " ; 10 nGood ; 10 nGood ; 20 nGood ; 30 nGood ; ") << "they are collected with the mission";
}

TEST_F(Missions, TheInvitationScrollsToTheLegendaryMission) {
  LogIn("activity 16\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMissionLegendPop);
  game.Until("UIMissionLegendPop");
  game.Wait(1);
  game.Tap("UIMissionLegendPop/btn_go");
  game.Until("UIDailyMission");
  game.Wait(2);
  const Node& row = game.Find("legendItem");
  const Rect view = row.GetAbove<ScrollView>()->node->WorldRect(), own = row.WorldRect();
  EXPECT_GE(own.y, view.y - 1);
  EXPECT_LE(own.y + own.height, view.y + view.height);
}

// All steps of a weekly mission have the same IDs. Progress of one step must not count for the next one.
TEST_F(Missions, TheNextWeeklyStepStartsWithoutProgress) {
  constexpr int kBigWins = 3;
  Player::newcomer.level = 10;
  EnterAMachine("");
  const auto step = [] { return Model<IMissionModel>()->WeekMission()->missionList[kBigWins]; };
  for (int i = 0; i < 5; ++i) Spin("win 8");
  game.Until([&] { return step()->status == MissionStatus::kDone; }, 60);
  GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Weekly);
  game.Until("UIWeeklyMission");
  game.Wait(1);
  game.Tap("CollectAll");
  CollectAward();
  game.Wait(8);
  game.Tap("UIMissionFramework/CloseBtn");
  game.Gone("UIMissionFramework");
  Spin("nothing");
  Spin("nothing");
  game.Wait(8);
  EXPECT_EQ(step()->depth, 2);
  EXPECT_EQ(step()->progress[0], "0");
  EXPECT_EQ(step()->status, int(MissionStatus::kRunning));
}

TEST_F(Missions, DescribeTheirTask) {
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
