#include "player/net/enter_table_command.h"

#include "../null_lobby.h"
#include "../null_parts.h"
#include "../ui/panel_fixture.h"
#include "api/game_config.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/quest.h"
#include "api/scene.h"
#include "api/slot.h"
#include "app/scene/scene_system.h"
#include "base/texts.h"
#include "engine/preferences.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "sdk/modules/gfw_game_cfg.h"
#include "sdk/modules/gfw_table.h"

using namespace vexosdk;
using enum Define::C_UILobby::LobbyEntryAreaEnum;

namespace {

struct Machines : PanelFixture {
  struct Entrance : NullLobbySystem {
    bool locked = false;
    bool GetThemeIsLock(int) override { return locked; }
  };
  struct Quest : NullQuestModel {
    bool onIsland = false;
    bool IsInQuestRookie() const override { return onIsland; }
  };
  struct Loading : SceneSystem {
    std::string loaded;
    bool isOnTheWay = false;
    bool LoadTheme(const TableInfo& table, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum) override {
      if (isOnTheWay) return false;
      loaded += FormatText("{0}:{1} ", table.gameType, minPosBet);
      return true;
    }
  };
  Entrance& entrance = *new Entrance;
  Quest& quest = *new Quest;
  Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();

  Machines() {
    GameApp::Interface().RegisterSystem<ILobbySystem>(&entrance);
    GameApp::Interface().RegisterModel<IQuestModel>(&quest);
  }
  // Returns the machine that was entered and the area of the lobby, and resets both.
  std::pair<int, int> Entered() { return {std::exchange(slot->SceneID, 0), int(std::exchange(slot->Area, {}))}; }
  std::pair<int, int> EnterLast() {
    GameApp::Interface().SendCommand<EnterLastTableCommand>();
    return Entered();
  }
  void Enter(const EnterTable& table) { GameApp::Interface().SendCommand<EnterTableCommand>(table); }
};

TEST_F(Machines, TheLastMachineIsEnteredAgain) {
  entrance.locked = true;
  EXPECT_EQ(EnterLast(), std::pair(101, int(New_Theme))) << "nobody has played yet";
  entrance.locked = false;
  Enter({.playID = 104, .loadScene = false, .minPosBet = 2, .area = Normal, .lounge = 1});
  EXPECT_EQ(Preferences::GetText("EnterTableCommand_-1"),
            R"({"mPlayID":104,"mLoadScene":false,"mMinPosBet":2,"mArea":)" + std::to_string(int(Normal)) +
                R"(,"mLounge":1})");
  Entered();
  Enter({.playID = 170, .area = High_Hot});
  EXPECT_EQ(Entered(), std::pair(0, 0)) << "machines of features are not remembered";
  EXPECT_EQ(EnterLast(), std::pair(104, int(Normal)));
  entrance.locked = true;
  EXPECT_EQ(EnterLast(), std::pair(119, int(High_Hot)));
}

TEST_F(Machines, AreLoadedWhenTheyAreConfigured) {
  auto& loading = *new Loading;
  GameApp::Interface().RegisterSystem<ISceneSystem>(&loading);
  Enter({.playID = 101});
  EXPECT_EQ(loading.loaded, "") << "the configuration has not come yet";
  Ans_GetGameCfg cfg;
  cfg.ttList = {TableTypeCfg{.typeID = 101, .gameType = 1001}, TableTypeCfg{.typeID = 102}};
  BaseModule::Module<GFW_GameCfg>().DataModel().cacheProps["ttList"](*msg::FindProperty(cfg, "ttList"));
  Enter({.playID = 101, .minPosBet = 3});
  Enter({.playID = 101, .loadScene = false});
  Enter({.playID = 555});
  EXPECT_EQ(loading.loaded, "1001:3 ");
  Enter({.playID = 101, .area = High_Hot});
  loading.isOnTheWay = true;
  Enter({.playID = 102, .area = Normal, .lounge = 1});
  EXPECT_EQ(slot->Lounge, 0);
  EXPECT_EQ(Entered(), std::pair(101, int(High_Hot))) << "a second press while the first one leads there";
  EXPECT_EQ(GameApp::Interface().GetModel<IGameModel>()->GeLocalGameType(101), 10001);
  EXPECT_EQ(GameApp::Interface().GetModel<IGameModel>()->GeLocalGameType(102), 9999);
}

TEST_F(Machines, DamagedSavedDataCountsAsNone) {
  Preferences::SetText("EnterTableCommand_-1", R"({"mPlayID":)");
  EXPECT_EQ(EnterLast(), std::pair(101, int(New_Theme)));
}

TEST_F(Machines, AreNotEnteredWhileThePlayerIsElsewhere) {
  scene.inGame = true;
  EXPECT_EQ(EnterLast().first, 0);
  scene.inGame = false;
  quest.onIsland = true;
  EXPECT_EQ(EnterLast().first, 0);
}

}  // namespace
