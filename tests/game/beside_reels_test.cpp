// Each button beside the reels leads to its feature.

#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/plat_config.h"
#include "api/theme_tools.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/tools/ui_theme_tool.h"
#include "framework/ui_kit.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "open_tools.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"

namespace {

struct BesideReels : GameFixture {};

TEST_F(BesideReels, EachButtonLeadsToItsPage) {
  Player::newcomer.level = 60;
  EnterAMachine(
      "knows the game\nvip 4 8000\nage 10\ngift special\ngift boost\ngift regular\njourney\nholiday 4\nclub 3\n"
      "welcome day 2\n");
  game.Wait(3);
  constexpr std::pair<const char*, const char*> kPages[] = {{"ToolMission", "UIMissionFramework"},
                                                            {"ToolHalloween", "UIHalloweenMain"},
                                                            {"ToolNewTask", "UINewTask"},
                                                            {"ToolWorldHunt", "UIWorldHuntMain"},
                                                            {"ToolThreeDExtraBet", "UIThreeDExtraBetSlot"},
                                                            {"ToolSpeedGift", "UISpeedGift"},
                                                            {"ToolFirstPayGift", "UIFirstPayGift"},
                                                            {"ToolNormalGift", "UINormalGift"},
                                                            {"ToolStamp", "UIStampCollectDialog"},
                                                            {"ToolTreasure", "UITreasureMain"},
                                                            {"ToolClub", "UIClubMain"},
                                                            {"ToolEmail", "UIEmail"},
                                                            {"ToolGrowthFund", "UIGrowthFundMain"},
                                                            {"ToolQuest", "UIQuestChapter"}};
  for (const auto& [button, page] : kPages) {
    SCOPED_TRACE(button);
    GameApp::Interface().SendEvent(ThemeToolOpenEvent{});
    game.Wait(0.5);
    UIKit::Root().node->FindDeep(button)->Get<Button>()->FireClick();
    ExpectOpened(page);
  }
}

// In machine 1024, each cell is a reel of its own. The open column of buttons must not cover any reel.
TEST_F(BesideReels, OpenToolsHideNoSymbolWhereThereIsRoomAbove) {
  Player::newcomer.level = 60;
  LogIn();
  game.Until("GameEntry_1024", 60);
  game.Tap("GameEntry_1024/BtnEntry");
  game.Gone("UILoadingTable", 60);
  game.Until("UIThemeTool/ContentEntry");
  game.Wait(1);
  const Rect tools = game.Find("UIThemeTool/Board").WorldRect(), reels = SlotGame::instance->node->WorldRect();
  EXPECT_GE(tools.y, reels.y + reels.height);
  EXPECT_FALSE(tools.Overlaps(game.Find("BagHole4").WorldRect())) << "the last lamp of a sign above the reels";
}

// Free games of machine 1018 have twice as many rows as its base game.
TEST_F(BesideReels, OpenToolsGiveWayToAHigherBoard) {
  Player::newcomer.level = 60;
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "free game\n");
  LogIn();
  game.Until("GameEntry_1018", 60);
  game.Tap("GameEntry_1018/BtnEntry");
  game.Until("UIEnterDialog_10018", 60);
  game.Tap("UIEnterDialog_10018/ButtonCollect");
  game.Gone("UIEnterDialog_10018");
  EXPECT_TRUE(game.Sees("UIThemeTool/ContentEntry"));
  game.Tap("ButtonSpin");
  game.Until("ButtonCollect", 60);
  game.Tap("ButtonCollect");
  game.Until([] { return SlotGame::instance->RowCount > 3; }, 60);
  EXPECT_FALSE(game.Sees("UIThemeTool/ContentEntry"));
}

// While the column opens, it crosses the reels.
TEST_F(BesideReels, OpeningToolsStayIfASpinBegins) {
  Player::newcomer.level = 60;
  EnterAMachine("");
  game.Until("UIThemeTool/ContentEntry");
  game.Wait(1);
  game.Tap("UIThemeTool/Arrow");
  game.Wait(1);
  game.Tap("UIThemeTool/Arrow");
  game.Wait(0.07);
  game.Tap("ButtonSpin");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIThemeTool/ContentEntry"));
}

TEST_F(BesideReels, ALockedToolSaysWhyOnTheScreen) {
  Player::newcomer.level = 17;
  EnterAMachine("knows the game\n");
  OpenTools(game);
  game.Wait(1);
  game.Tap("UIThemeTool/ToolClub");
  game.Expect("gameT", "REACH LEVEL 18 TO UNLOCK");
  game.Wait(0.5);
  const Rect screen = game.Find("MissionUnlockTip").WorldRect(), bubble = game.Find("BubbleG").WorldRect();
  EXPECT_GE(bubble.Left(), screen.Left());
  EXPECT_LE(bubble.Right(), screen.Right());
}

TEST_F(BesideReels, AToolThatASpinHasFilledIsInFrontForFiveSeconds) {
  Player::newcomer.level = 60;
  EnterAMachine("knows the game\nholiday 4\n");
  if (game.Sees("UIThemeTool/ContentEntry")) game.Tap("UIThemeTool/Arrow");
  game.Wait(1);
  const auto front = [this] { return Shown::Picture(game.Find("UIThemeTool"), "Entry/icon"); };
  const std::string usual = front();
  GameApp::Interface().SendEvent(PushThemeToolItemEvent{.pushType = Define::C_UILobby::LobbyBtnIDEnum::Halloween});
  game.Tap("ButtonSpin");
  game.Until("ToolHalloweenTip", 20);
  const double begins = Time::Now();
  EXPECT_NE(front(), usual);
  EXPECT_FALSE(game.Find("ToolHalloweenTip").WorldRect().Overlaps(SlotGame::instance->node->WorldRect()));
  game.Until([&] { return front() == usual; });
  EXPECT_NEAR(Time::Now() - begins, 5, 0.2);
}

TEST_F(BesideReels, ALevelUnlocksWhatItOpensWhileHePlays) {
  Player::newcomer.level = 17;
  EnterAMachine("knows the game\nlevels 1\n");
  const auto isClubLocked = [this] {
    OpenTools(game);
    game.Wait(1);
    return game.Sees("ToolClub/Lock");
  };
  EXPECT_TRUE(isClubLocked());
  game.Tap("ButtonSpin");
  game.Until([this] { return game.Text("Lvl") == "LV.18"; }, 30);
  game.Wait(5);
  EXPECT_FALSE(isClubLocked());
}

TEST_F(BesideReels, AllThatALevelUnlocksIsOpenBeforeHeIsToldOfEach) {
  EnterAMachine("road 12\n");
  for (const auto& step : GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->roadCfg)
    if (step->needLv == 14) step->needLv = 12;  // this feature now opens at the same level as the quest
  game.Tap("ButtonSpin");
  game.Until("UIRookieUnLock", 20);
  game.Wait(0.5);
  game.Tap("UIRookieUnLock/BtnClose");
  game.Gone("UIRookieRoad");
  OpenTools(game);
  game.Wait(1);
  for (const char* const tool : {"ToolQuestRookie", "ToolStamp"})
    EXPECT_FALSE(game.Sees(std::string(tool) + "/Lock")) << tool;
}

}  // namespace
