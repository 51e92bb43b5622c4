#include <regex>

#include "api/game_app.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/passes.h"
#include "api/plat_system.h"
#include "api/user.h"
#include "back_in_the_lobby.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/welcome/messages.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/panel_ids.h"
#include "framework/ui_kit.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "shown.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Welcome : GameFixture {
  void LogIn(const std::string& events) {
    GameFixture::LogIn(events);
    game.Until("Mission", 60);
    game.Wait(3);
  }
};

TEST_F(Welcome, ATaskIsPaidOnceAndMakesWayForTheNextOne) {
  LogIn("welcome day 2 1\n");
  const auto waiting = [] { return GameApp::Interface().GetSystem<INewTaskSystem>()->GetAllCollectNum(); };
  // Each day has five tasks, and all are complete. Day 2 is the third day, so 15 rewards can be collected.
  EXPECT_EQ(waiting(), 15);
  const std::int64_t before = Coins();
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  game.Tap("BtnCollect");
  game.Tap("BtnCollect");  // ignored until the first reward has been shown
  game.Wait(6);
  EXPECT_EQ(Coins(), before + 3 * 40'000);
  EXPECT_EQ(waiting(), 14);
  game.Tap("BtnCollect");
  game.Wait(0.6);
  game.Tap("BtnClose");  // closes the page while the reward still flies
  game.Gone("UINewTask");
  EXPECT_EQ(waiting(), 13);
  game.Expect("NewTask/RedNum", "13");
}

TEST_F(Welcome, PointsOfTasksBringAGift) {
  LogIn("welcome day 2 1\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  Changes page(game, "UINewTask");
  game.Tap("level1");  // nothing happens, as the player doesn't have enough points yet
  game.Wait(2);
  for (int task = 0; task < 3; ++task) {
    game.Tap("BtnCollect");
    game.Wait(6);
    if (task == 0)
      EXPECT_EQ(page.ReadNew(),
                "lPoint: 0 -> 10\n"
                "FillValueEx: 0% -> 6%\n"
                "pbItemDay#2/RedTips/RedNum/Text: 5 -> 4\n"
                "pbItemTask/Confidition: Spin <color=#ffe27a>40</color> times -> Win <color=#ffe27a>1B</color> coins "
                "in total\n"
                "pbItemTask/Bar/lPro: 40/40 -> 1B/1B\n"
                "pbItemTask#1/Confidition: Win <color=#ffe27a>1B</color> coins in total -> Hit a Big Win "
                "<color=#ffe27a>3</color> times\n"
                "pbItemTask#1/Bar/lPro: 1B/1B -> 3/3\n"
                "pbItemTask#2/Confidition: Hit a Big Win <color=#ffe27a>3</color> times -> Bet "
                "<color=#ffe27a>1.9B</color> coins in total\n"
                "pbItemTask#2/Bar/lPro: 3/3 -> 1.9B/1.9B\n"
                "pbItemTask#3/Confidition: Bet <color=#ffe27a>1.9B</color> coins in total -> Trigger free games "
                "<color=#ffe27a>1</color> time\n"
                "pbItemTask#3/Bar/lPro: 1.9B/1.9B -> 1/1\n"
                "pbItemTask#4/Confidition: Trigger free games <color=#ffe27a>1</color> time -> Spin 40 times\n");
  }
  EXPECT_TRUE(Shown::Is(*Shown::Rows(game.Find("UINewTask/Rows")).back(), "nFinish"));
  page.ReadNew();
  const std::int64_t before = Coins();
  game.Tap("level1");
  CollectAward();
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "level1/RedTips: gone\n"
            "Finshed: there\n");
  EXPECT_EQ(game.Text("lPoint"), "30");
  EXPECT_NEAR(game.Find("UINewTask/FillValueEx").Get<Image>()->fillAmount, 1 / 6.F, 0.01) << "one of six levels";
  for (int level = 1; level <= 6; ++level)
    EXPECT_EQ(Shown::Is(game.Find("UINewTask/level" + std::to_string(level)), "Finshed"), level == 1);
  EXPECT_EQ(Coins(), before + 300'000);
}

TEST_F(Welcome, ThereAreAsManyGiftsAsLevels) {
  LogIn("welcome day 2 1\n");
  auto& levels = GameApp::Interface().GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::NewTask)->levelCfgs;
  levels.push_back(msg::Clone(*levels[1]));
  levels.back()->lv = 7, levels.back()->exp = 700;
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  EXPECT_EQ(game.Text("level7/Goal"), "700");
  EXPECT_EQ(game.Text("level7/Cell"), "300M");
}

TEST_F(Welcome, AGreatGiftShowsAllItsGoods) {
  LogIn("welcome day 2 1\n");
  auto& levels = GameApp::Interface().GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::NewTask)->levelCfgs;
  levels[3]->bigOrSmall = 1;
  levels[3]->allRewardCfg[0]->goodsCfg.push_back(msg::Clone(*NewTaskSystem::Instance().Tasks(1)[0]->propList[1]));
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  EXPECT_EQ(game.Text("level3/Goods0") + " " + game.Text("level3/Goods1"), "900M 10");
}

TEST_F(Welcome, ACollectedTaskMovesToTheEndOfTheList) {
  LogIn("welcome day 2 1\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  const auto collect = [this](std::size_t place) {
    Shown::Rows(game.Find("UINewTask/Rows")).at(place)->FindDeep("BtnCollect")->Get<Button>()->FireClick();
    game.Wait(6);
    std::string all;
    for (const Node* const row : Shown::Rows(game.Find("UINewTask/Rows"))) {
      const std::string task = Shown::Words(*row, "Confidition");
      all += task.substr(0, task.find(' ')) + (Shown::Is(*row, "nFinish") ? ": done, " : ", ");
    }
    return all;
  };
  EXPECT_EQ(collect(4), "Spin, Win, Hit, Bet, Trigger: done, ");
  EXPECT_EQ(collect(1), "Spin, Hit, Bet, Trigger: done, Win: done, ");
}

// The main prize has a page of its own. The player gets this prize after the tasks of all seven days.
TEST_F(Welcome, TheMainPrizeIsPaidAndThePageStaysOpen) {
  LogIn("welcome day 6 1\n");
  for (int day = 1; day <= 7; ++day)
    for (int task = 0; task < 5; ++task) ReqCollectNewbieMF(day, day * 100 + task);
  for (game.Until("UIAward"); game.Sees("UIAward"); game.Wait(1)) CollectAward();
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  EXPECT_EQ(game.Text("lPoint"), "350");
  EXPECT_EQ(game.Text("pass/Gold0"), "1,800,000,000");
  const std::int64_t before = Coins();
  game.Tap("UINewTask/level6");
  game.Until("UINewTaskAward");
  game.Settle();
  EXPECT_EQ(game.Text("UINewTaskAward/Gold0"), "1,800,000,000");
  game.Tap("UINewTaskAward/BtnCollect");
  CollectAward();
  game.Gone("UINewTaskAward");
  EXPECT_EQ(Coins(), before + 6 * 300'000);
  for (int level = 1; level <= 6; ++level)
    EXPECT_EQ(Shown::Is(game.Find("UINewTask/level" + std::to_string(level)), "Finshed"), level == 6);
  EXPECT_FALSE(game.Sees("pass/nAward"));
  game.Tap("UINewTask/BtnClose");
  game.Gone("UINewTask");
}

// The player closes the page before the reply for the fifth gift, and then presses the last one.
TEST_F(Welcome, OnlyTheMainPrizeIsAnnouncedAsSuch) {
  InjectNetworkFaults();
  LogIn("welcome day 6 1\n");
  for (int day = 1; day <= 7; ++day)
    for (int task = 0; task < 5; ++task) ReqCollectNewbieMF(day, day * 100 + task);
  for (game.Until("UIAward"); game.Sees("UIAward"); game.Wait(1)) CollectAward();
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (const char* const gift : {"UINewTask/level5", "UINewTask/level6"}) {
    game.Tap("NewTask/BtnItem");
    game.Until("UINewTask");
    game.Tap(gift);
    if (gift == std::string("UINewTask/level5")) game.Tap("UINewTask/BtnClose");
    if (gift == std::string("UINewTask/level5")) game.Gone("UINewTask");
  }
  game.Until([&] { return game.Sees("UIAward") || game.Sees("UINewTaskAward"); });
  EXPECT_FALSE(game.Sees("UINewTaskAward"));
}

TEST_F(Welcome, AGiftIsShownEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  LogIn("welcome day 2 1\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  for (int task = 0; task < 3; ++task) {
    game.Tap("BtnCollect");
    game.Wait(6);
  }
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("level1");
  game.Until("UIAward", 40);
}

TEST_F(Welcome, ThePageOpensOnceADayIfManyRewardsAreUnclaimed) {
  EnterAMachine("welcome day 2 1\n");
  const auto comesBack = [&] {
    GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
    game.Until("UINewTask");
    game.Settle();
    game.Tap("UINewTask/BtnClose");
    game.Gone("UINewTask");
  };
  comesBack();
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  LogOut();
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("GameEntry_1000/BtnEntry", 60);
  game.Wait(2);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin", 60);
  comesBack();
}

TEST_F(Welcome, ThePageShowsTheTasksOfEachDay) {
  LogIn("welcome day 2\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  const Node& days = game.Find("UINewTask/nAllDays");
  const auto looks = [&days] {
    std::string all;
    for (const Node* const day : Shown::Rows(days)) all += Shown::Marks(*day, {"nLock", "nNormal", "nSelect"});
    return all;
  };
  EXPECT_EQ(looks(), "nNormal nNormal nSelect nLock nLock nLock nLock ");
  const auto press = [&](int day) {
    game.TapAt(Input::WorldToScreen(days.Children()[std::size_t(day)]->WorldRect().Center()));
  };
  const auto tasks = [this] {
    std::string all;
    for (const Node* const row : Shown::Rows(game.Find("UINewTask/Rows")))
      all += std::regex_replace(Shown::Words(*row, "Confidition"), std::regex("<[^>]*>"), "") + " " +
             Shown::Words(*row, "lPro") + " " + Shown::Words(*row, "Gold0/Info") + " " +
             Shown::Words(*row, "Gold1/Info") + " " + Shown::Marks(*row, {"BtnCollect", "BtnGo", "nFinish"}) + "\n";
    return all;
  };
  EXPECT_EQ(tasks(),
            "Spin 40 times 0/40 120M 10 BtnGo \nWin 1B coins in total 0/1B 120M 10 BtnGo \n"
            "Hit a Big Win 3 times 0/3 120M 10 BtnGo \nBet 1.9B coins in total 0/1.9B 120M 10 BtnGo \n"
            "Trigger free games 1 time 0/1 120M 10 BtnGo \n");
  press(1);
  game.Wait(1);
  EXPECT_EQ(looks(), "nSelect nNormal nNormal nLock nLock nLock nLock ");
  EXPECT_EQ(tasks(),
            "Spin 10 times 0/10 90M 10 BtnGo \nWin 200M coins in total 0/200M 90M 10 BtnGo \n"
            "Hit a Big Win 1 time 0/1 90M 10 BtnGo \nBet 500M coins in total 0/500M 90M 10 BtnGo \n"
            "Trigger free games 1 time 0/1 90M 10 BtnGo \n");
  press(5);
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("nUnLockTip"));
  EXPECT_EQ(game.Text("nUnLockTip/Text"), "Unlock in 2 days");
  game.Gone("nUnLockTip");
  EXPECT_EQ(looks(), "nSelect nNormal nNormal nLock nLock nLock nLock ");
  for (const auto& [day, tip] : {std::pair(4, "Unlock in 1 day"), {7, "Unlock in 4 days"}}) {
    press(day);
    game.Wait(0.5);
    EXPECT_EQ(game.Text("nUnLockTip/Text"), tip);
  }
  for (int level = 1;
       const auto& [points, coins] :
       {std::pair("30", "300M"), {"70", "600M"}, {"120", "900M"}, {"180", "1.2B"}, {"250", "1.5B"}, {"320", "1.8B"}}) {
    const Node& gift = game.Find("UINewTask/level" + std::to_string(level++));
    EXPECT_EQ(Shown::Words(gift, "Goal"), points);
    EXPECT_EQ(Shown::Words(gift, "Cell"), coins);
  }
  EXPECT_EQ(game.Text("lPoint"), "0");
  game.Tap("UINewTask/BtnGo");  // opens a machine, where the task can be done
  game.Until("ButtonSpin");
  EXPECT_FALSE(game.Sees("UINewTask"));
}

// At the end, the server collects all rewards for the player, and sends them by mail.
TEST_F(Welcome, ThePageClosesAtTheWeeksEnd) {
  LogIn("welcome day 6 1\nmidnight 40\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Until([&] { return !game.Sees("UINewTask") || game.Sees("nFinishAward"); }, 60);
  EXPECT_FALSE(game.Sees("nFinishAward")) << "the grand prize is in the inbox";
  game.Gone("UINewTask");
}

TEST_F(Welcome, OneOfItsTasksLeadsToTheChallenge) {
  Player::newcomer.level = 10;
  LogIn("welcome day 1\n");
  game.Tap("NewTask/BtnItem");
  game.Until("UINewTask");
  game.Settle();
  const Node& task = *Shown::Rows(game.Find("UINewTask/Rows")).at(3);
  EXPECT_EQ(std::regex_replace(Shown::Words(task, "Confidition"), std::regex("<[^>]*>"), ""),
            "Use 4 items in Merge Game");
  task.FindDeep("BtnGo")->Get<Button>()->FireClick();
  for (const char* const press : {"UIChallengeMutl/mult3", "UIChallengeMutl/Btn", "UIMergeMain/AbilityIcon"}) {
    game.Until(press);
    game.Wait(2);
    game.Tap(press);
  }
  game.Wait(4);
  EXPECT_EQ(GameApp::Interface().GetSystem<INewTaskSystem>()->GetAllCollectNum(), 1) << "the step has used five items";
}

// The spins fulfil the tasks for a big win, won coins and bets. The task to win free games is the last one.
TEST_F(Welcome, TheMachineShowsTheLastTaskOfTheDay) {
  Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen, so that they don't open
  Player::newcomer.level = 12;
  EnterAMachine("welcome day 0\n");
  std::string spins = "win 20\n";
  for (int i = 0; i < 25; ++i) spins += "nothing\n";
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", spins);
  game.Tap("ButtonSpin");
  game.Wait(20);
  PlayByItself();
  game.Until("ToolNewTaskTip/nSoonTip", 150);
  EXPECT_EQ(game.Text("ToolNewTaskTip/missionDes"), "Trigger free games 1 time");
  EXPECT_EQ(game.Text("ToolNewTaskTip/missionFillTxt"), "0%");
  EXPECT_FALSE(game.Sees("ToolNewTaskTip/nFinishTip"));

  const Node& button = *UIKit::Root().node->FindDeep("ToolNewTask");
  EXPECT_TRUE(button.ActiveSelf());
  EXPECT_FALSE(Shown::Is(button, "Lock"));
  EXPECT_THAT(Shown::Words(button, "TimeTxt"), testing::StartsWith("6 Days"));
  Time::SetWallMillis(Time::WallMillis() + kWeekMillis);
  game.Until([&button] { return !button.ActiveSelf(); });
}

TEST_F(Welcome, AMachineTellsWhatWasDoneOnAPageAsSoonAsItCloses) {
  Player::newcomer.level = 12;
  EnterAMachine("welcome day 0\n");
  const Ref<UIPanel> page = LayerManager::OpenPanel(Define::C_Layer::LayerID::UINewTask);
  game.Until("UINewTask");
  game.Settle();
  for (const auto& task : NewTaskSystem::Instance().Tasks(1)) task->status = 1;
  page->CloseSelf();
  game.Until("ToolNewTaskTip/nFinishTip", 3);
}

TEST_F(Welcome, OpensByItselfAfterAMachine) {
  Player::newcomer.level = 5;
  LogIn("welcome day 0 1\n");
  ComeBackToTheLobby();
  game.Until("UINewTask");
}

TEST_F(Welcome, ATaskMayHaveAnEndlessTag) {
  LogIn("welcome day 0\n");
  const auto task = msg::Clone(*NewTaskSystem::Instance().Tasks(1).front());
  task->target = {"5<color" + std::string(200'000, 'x')};
  EXPECT_THAT(NewTaskSystem::PlainTextOf(*task), testing::HasSubstr("5<colorxxx"));
}

TEST_F(Welcome, IsOnlyForNewPlayers) {
  LogIn("");
  EXPECT_FALSE(game.Sees("NewTask"));
}

struct Newcomer : GameFixture {
  Newcomer() : GameFixture(Who::Newcomer) {}
};
TEST_F(Newcomer, HasTasksFromTheFirstSpinOn) {
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("UIGuideStart", 60);
  EXPECT_TRUE(GameApp::Interface().GetModel<NewTaskModel>()->IsShowNewTask());
}

}  // namespace
