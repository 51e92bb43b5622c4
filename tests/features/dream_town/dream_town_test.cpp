#include "api/game_app.h"
#include "api/goods.h"
#include "api/seasonal.h"
#include "api/user.h"
#include "back_in_the_lobby.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

namespace {

struct DreamTown : WholeGame {
  DreamTown() { Player::newcomer.level = 30; }
  void LogIn(const std::string& events) {
    WholeGame::LogIn("lounge 36\n" + events);
    game.Until("UILoungeFull", 60);
    game.Wait(0.5);
    game.Tap("UILoungeFull/BtnGo");
    game.Until("UILoungeMain");
    game.Tap("UILoungeMain/btn_close");
    game.Gone("UILoungeFull");
    game.Wait(2);
  }
  void Enter(const std::string& events = "dream guide 3\n") {
    LogIn(events);
    TapLobbyButton("BuildDream");
    game.Until("UIBuildDreamMain");
    game.Wait(1);
  }
  // Until all that an answer brings has been shown.
  void SeeItThrough() {
    game.Wait(1);
    game.Until([] { return !IsShowing(); }, 120);
    game.Wait(0.5);
  }
  static bool IsShowing() {
    return Node::FindActive("UIBuildDreamOpenBox1") || Node::FindActive("UIBuildDreamOpenBox2") ||
           Node::FindActive("UIBuildDreamOpenBox3") || Node::FindActive("UIBuildDreamOpenBox4");
  }
  static PlatEvent::UserDreamTownData& Town() {
    return *GameApp::Interface().GetModel<IBuildDreamModel>()->UserDreamData();
  }
  int Page() {
    const auto points = game.Find("UIBuildDreamMain/Points").Children();
    const auto isLit = [](const Node* point) { return point->Child(0)->ActiveSelf(); };
    return int(std::ranges::find_if(points, isLit) - points.begin());
  }
  static int Boxes(int kind) { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(100010 + kind); }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

TEST_F(DreamTown, ThatHeIsInvitedToIsSeenBeforeAnythingElsePopsUp) {
  LogIn("dream guide 3\ndream begins\n");
  ComeBackToTheLobby();
  game.Until("UIBuildDreamPop");
  game.Wait(1);
  game.Tap("UIBuildDreamPop/btn_daily");
  SeesFirst("UIBuildDreamMain", "btn_close", "UIBuildDreamPop");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, TheGuideGivesTheFirstBoxAndBoxesBuild) {
  Enter("");
  for (const char* const step : {"UIBuildDreamGuide1", "UIBuildDreamGuide2", "UIBuildDreamGuide3"}) {
    game.Until(step);
    game.Wait(1);
    game.Tap(std::string(step) + "/BtnGuide");
    game.Gone(step);
  }
  EXPECT_EQ(Boxes(1), 1);
  game.Tap("btn_openAll");
  SeeItThrough();
  EXPECT_EQ(Boxes(1), 0);
  EXPECT_EQ(std::accumulate(Town().bookExp.begin(), Town().bookExp.end(), 0), 15);
  EXPECT_EQ(Town().guideBit, 3);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, AWildBoxHelpsTheTownThatIsChosen) {
  Enter("dream guide 3\ndream box 5 1\n");
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  game.Tap("nItem1/BtnSelect");
  game.Tap("nItem3/BtnSelect");
  const std::int64_t before = Coins();
  game.Tap("BtnSure");
  SeeItThrough();
  EXPECT_EQ(Town().bookLevel, (std::vector<std::int32_t>{0, 0, 0, 2, 0, 0}));
  EXPECT_EQ(Coins(), before + 300'000);
  EXPECT_EQ(Boxes(5), 0);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, TheLastStarPaysTheGreatPrizeAndOpensTheRank) {
  Enter("dream guide 3\ndream near\ndream box 5 1\n");
  const std::int64_t before = Coins();
  game.Tap("buildBox/box_5");
  game.Until("UIBuildDreamWildSelect");
  game.Wait(0.5);
  game.Tap("nItem0/BtnSelect");
  game.Tap("BtnSure");
  game.Until([] { return Town().bookLevel[5] == 6; }, 60);
  EXPECT_EQ(Coins(), before + 10'000'000 + 400'000);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, TownsPayTaxesOnceADay) {
  Enter("dream guide 3\ndream town 1 2\ndream town 4 1\n");
  const std::int64_t before = Coins();
  game.Tap("btn_daily");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 2 * 30'000);
  game.Until([] { return !Node::FindActive("UIBuildDreamIdleAward"); }, 20);
  game.Wait(1);
  EXPECT_TRUE(game.Sees("dailyTime"));
  game.Tap("dailyBox");
  game.Until("dailyTip");
  EXPECT_EQ(Coins(), before + 2 * 30'000);
  const int first = Page();
  game.Tap("UIBuildDreamMain/Right");
  game.Wait(1);
  EXPECT_EQ(Page(), first + 1);
  game.Tap("UIBuildDreamMain/Left");
  game.Wait(1);
  EXPECT_EQ(Page(), first);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, ASeasonThatEndsMakesRoomForTheNext) {
  Enter("dream guide 3\ndream town 2 5\ndream rank 4\ndream ends 25\n");
  game.Gone("UIBuildDreamMain", 60);
  game.Wait(3);
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6));
  ASSERT_EQ(Town().history.size(), 1U);
  EXPECT_EQ(Town().history[0]->rank, 4);
  EXPECT_EQ(Town().history[0]->bookID, (std::vector<std::int32_t>{105, 205, 305, 405, 505, 605}));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(DreamTown, ThePageOfPastSeasonsHasRoomForTheNewest) {
  Enter("dream guide 3\ndream past 9\n");
  game.Tap("btn_menu");
  game.Wait(1);
  game.Tap("btn_MenuExhibition");
  game.Until("UIBuildDreamExhibition");
  game.Wait(1);
  const int last = Town().history.front()->season;
  EXPECT_EQ(game.Text("Season0/lDetail"), "Season " + std::to_string(last));
  EXPECT_EQ(game.Text("Season7/lDetail"), "Season " + std::to_string(last - 7));
}

TEST_F(DreamTown, ASeasonThatEndsPutsNobodyIntoATown) {
  LogIn("dream guide 3\ndream town 2 5\ndream ends 25\n");
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain");
  for (int second = 0; second < 60; ++second) {
    game.Wait(1);
    ASSERT_FALSE(game.Sees("UIBuildDreamMain")) << second;
  }
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6)) << "the next season has begun";
}

// What they brought is shown to its end, but belongs to the season before.
TEST_F(DreamTown, BoxesThatAreOpenedAtTheSeasonsEndLeaveTheNextOneEmpty) {
  Enter("dream guide 3\ndream box 4 6\ndream ends 25\n");
  game.Tap("btn_openAll");
  game.Until("UIBuildDreamOpenBox2");
  game.Gone("UIBuildDreamMain", 60);
  EXPECT_TRUE(IsShowing());
  SeeItThrough();
  game.Wait(1);
  EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
