#include "app/scene/scene_system.h"

#include "../null_lobby.h"
#include "../ui/panel_fixture.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/panels/game.h"
#include "api/scene.h"
#include "api/slot.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "framework/audio_kit.h"
#include "framework/ui_root.h"
#include "player/goods/goods_model.h"
#include "player/net/enter_table_command.h"
#include "player/plat/plat_model.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "sdk/modules/gfw_game_cfg.h"
#include "sdk/modules/gfw_table.h"
#include "slot/systems/machine_system.h"
#include "ui/delay_manager.h"
#include "ui/panels/abstract_view.h"

using namespace PlatEvent;
using enum Define::C_UILobby::LobbyEntryAreaEnum;

namespace {

struct UIShop : AbstractView {};

struct Scenery : PanelFixture {
  SceneSystem& scenes = *new SceneSystem;

  Scenery() {
    GameApp::Interface().RegisterSystem<ISceneSystem>(&scenes);
    for (const char* name : {"LoginScene", "LobbyScene", "Theme10004", "Theme10070"}) Scenes::Add(name, [] {});
  }
  void Load(const std::string& name) {
    scenes.LoadSceneAsync(name, {}, {}, {}, 0);
    Run(0.2);
  }
};

TEST_F(Scenery, AChangeLeavesNothingOfTheOldSceneBehind) {
  const Ref<UIPanel> loading = LayerManager::OpenPanel(LayerID::UILoadingTable);
  UIKit::OpenPanel<UIShop>(UILevel::System);
  LayerManager::OpenPanel(LayerID::UILogin);
  Node::Create("sparks", UIKit::Root().EffectUIUp.Get());
  Node* coin = Node::Create("coin", UIKit::Root().ToastUI.Get());
  Node* cloud = Node::Create("cloud", UIKit::Root().ToastUI.Get());
  const Ref<Tween> ended = ScaleTo(*coin, 2, 10), kept = ScaleTo(*cloud, 2, 10);
  kept->SetId("weather");
  scenes.AddTargetsToExclude("weather");
  AudioKit::SetForbidAllSound(false);  // the loading screen has switched off all sounds
  AudioKit::PlayMusic("tune");
  const Ref<AudioSource> effect = AudioKit::PlaySound("rain", true);
  DelayManager::WaitTime(0.05f, [this] { story += "late "; });

  std::string order;
  scenes.LoadSceneAsync(
      "Theme10004", [&](const auto& load) { order += load->name + " "; }, [&] { order += "start "; },
      [&] { order += "finish "; }, 0.1f);
  Run(0.09);
  EXPECT_EQ(order, "start ");
  EXPECT_EQ(scenes.GetCurSceneName(), "Theme10004");
  Run(0.2);
  EXPECT_EQ(order, "start Theme10004 finish ");
  EXPECT_TRUE(scenes.IsInGame());
  EXPECT_TRUE(loading);
  EXPECT_EQ(Open(), "");
  EXPECT_EQ(UIKit::Root().EffectUIUp->ChildCount(), 0);
  EXPECT_FALSE(ended);
  EXPECT_TRUE(kept && kept->Playing());
  EXPECT_EQ(AudioKit::MusicName(), "");
  EXPECT_FALSE(effect->Playing());
  EXPECT_EQ(TakeLog(), "");
  EXPECT_TRUE(Node::FindActive("ChangeGlobalSetting"));
}

TEST_F(Scenery, TheLoginStaysForItsOwnSceneOnly) {
  const struct {
    const char *scene, *open;
    bool inGame;
  } cases[] = {{"LoginScene", "UILogin ", false}, {"LobbyScene", "", false}};
  EXPECT_FALSE(scenes.IsInGame());
  for (const auto& c : cases) {
    LayerManager::OpenPanel(LayerID::UILogin);
    Load(c.scene);
    EXPECT_EQ(Open(), c.open);
    EXPECT_EQ(scenes.IsInGame(), c.inGame);
  }
}

TEST_F(Scenery, APreparedSceneWaitsForItsOwner) {
  std::shared_ptr<SceneLoad> prepared;
  scenes.PreLoadSceneAsync("LobbyScene", SceneMode::Single, [&](const auto& load) { prepared = load; });
  Run(0.5);
  ASSERT_TRUE(prepared);
  EXPECT_FALSE(prepared->Done());
  prepared->allowActivation = true;
  Run(0.1);
  EXPECT_TRUE(prepared->Done());
}

TEST_F(Scenery, AnExpiredFrameIsTakenOff) {
  const auto now = std::int64_t(Time::WallMillis() / 1000);
  auto& plat = *new PlatModel;
  auto& goods = *new GoodsModel;
  PlatModel::Register(GameApp::Interface(), &plat);
  GameApp::Interface().RegisterModel<IGoodsModel>(&goods);
  goods.ExpirePropList() = {ExpireProp{.propID = 40001, .subPropID = 0, .expireTime = -1},
                            ExpireProp{.propID = 40002, .subPropID = 0, .expireTime = std::int32_t(now + 1000)},
                            ExpireProp{.propID = 40003, .subPropID = 0, .expireTime = 1000}};
  const std::pair<int, int> cases[] = {{3, 3}, {40000, 40000}, {40001, 40001}, {40002, 40002}, {40003, 0}, {40009, 0}};
  for (const auto& [frame, left] : cases) {
    plat.UserStatsInfo() = UserStatsInfo{.userBaseInfo = UserBaseInfo{.frame = frame}};
    Load("LobbyScene");
    EXPECT_EQ(plat.HeadFrame(), left) << frame;
  }
}

// --- Machines ---

struct ToMachines : Scenery {
  struct Lobby : NullLobbySystem {
    int GetMinPosBet(int) override { return 7; }
  };
  // Returns the data with which the loading screen was opened, and closes it.
  UILoadingTableData Loading() {
    const Ref<UIPanel> panel = LayerManager::FindPanel("UILoadingTable");
    if (!panel) return {};
    const auto shown = panel->Info()->UIData.As<UILoadingTableData>();
    UIKit::ClosePanel(panel);
    Run(0.02);
    return *shown;
  }

  ToMachines() { GameApp::Interface().RegisterSystem<ILobbySystem>(new Lobby); }
};

TEST_F(ToMachines, TheLoadingScreenGetsItsDestination) {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  const struct {
    int gameType, minPosBet;
    const char* scene;
    LoadingType type;
    int lowest;
  } cases[] = {{1004, 2, "Theme10004", LoadingType::TransToMachine, 2},
               {1070, 1, "Theme10070", LoadingType::TransToFeatureMachine, 1},
               {1004, -1, "Theme10004", LoadingType::TransToMachine, 7}};
  for (const auto& c : cases) {
    TableInfo table;
    table.gameType = c.gameType;
    scenes.LoadTheme(table, c.minPosBet, High_Hot);
    const UILoadingTableData loading = Loading();
    EXPECT_EQ(loading.sceneName, c.scene);
    EXPECT_EQ(loading.type, c.type);
    EXPECT_EQ(slot->MinPosBet, c.lowest);
    EXPECT_EQ(slot->ThemeArea, High_Hot);
    EXPECT_EQ(scenes.IsInFeatureTheme(), c.type == LoadingType::TransToFeatureMachine);
  }
}

TEST_F(ToMachines, AMachineIsLoadedOnceAndAMissingOneNever) {
  TableInfo table;
  table.gameType = 1009;
  EXPECT_FALSE(scenes.LoadTheme(table, 1, High_Hot));
  EXPECT_EQ(Loading().sceneName, "");
  table.gameType = 1004;
  EXPECT_TRUE(scenes.LoadTheme(table, 1, High_Hot));
  EXPECT_FALSE(scenes.LoadTheme(table, 1, High_Hot));
  LayerManager::HidePanel("UILoadingTable");
  EXPECT_TRUE(scenes.LoadTheme(table, 1, High_Hot));
  LayerManager::OpenPanel(LayerID::UILoadingTable, UILoadingTableData{.type = LoadingType::HideAnim});
  EXPECT_TRUE(scenes.LoadTheme(table, 1, High_Hot)) << "also while a machine is being left";
}

TEST_F(ToMachines, ALogoutLeadsOnlyToTheLogin) {
  scenes.LoadSceneAsync("LoginScene", {}, {}, {}, 0);
  // the player also leaves the machine, which opens the loading screen
  LayerManager::OpenPanel(LayerID::UILoadingTable);
  Load("LobbyScene");
  EXPECT_EQ(scenes.GetCurSceneName(), "LoginScene");
  EXPECT_EQ(LayerManager::FindPanel("UILoadingTable")->State(), PanelState::Hide);
  Load("LobbyScene");
  EXPECT_EQ(scenes.GetCurSceneName(), "LobbyScene");
}

// The player enters the hunt's machine from an ordinary machine. At the end, the game must return to the ordinary
// machine.
TEST_F(ToMachines, AFeaturesMachineLeadsBack) {
  struct Machine : MachineSystem {
    void BackToLobby(bool, std::function<void()> arrived) override { arrived(); }
  };
  vexosdk::Ans_GetGameCfg tables;
  tables.ttList = {vexosdk::TableTypeCfg{.typeID = 104, .gameType = 1004},
                   vexosdk::TableTypeCfg{.typeID = 170, .gameType = 1070}};
  BaseModule::Module<GFW_GameCfg>().DataModel().cacheProps["ttList"](*msg::FindProperty(tables, "ttList"));
  auto& plat = *new PlatModel;
  PlatModel::Register(GameApp::Interface(), &plat);
  GameApp::Interface().RegisterSystem<IMachineSystem>(new Machine);
  Load("LobbyScene");
  scenes.OpenFeatureTheme(1070);
  EXPECT_EQ(Loading().sceneName, "Theme10070");
  scenes.BackToLastScene();
  EXPECT_EQ(Loading().sceneName, "") << "the player came from the lobby";

  GameApp::Interface().SendCommand<EnterTableCommand>(EnterTable{.playID = 104, .minPosBet = 3, .area = High_Hot});
  EXPECT_EQ(Loading().sceneName, "Theme10004");
  Load("Theme10004");
  scenes.OpenFeatureTheme(1070);
  EXPECT_EQ(Loading().sceneName, "") << "it is not configured";
  plat.PlatCfg() =
      PlatCommonCfg{.hallPlayCfg = {HallPlayCfg{.playID = 1070, .sceneInfo = {PlatEvent::SceneInfo{.sceneID = 170}}}}};
  scenes.OpenFeatureTheme(1070);
  EXPECT_EQ(Loading().sceneName, "Theme10070");
  scenes.BackToLastScene();
  EXPECT_EQ(Loading().sceneName, "Theme10004");
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  EXPECT_EQ(slot->MinPosBet, 7) << "as its tile in the lobby says";
  EXPECT_EQ(slot->ThemeArea, High_Hot);
}

// --- The screen ---

TEST_F(Scenery, TheInterfaceFitsEachScreen) {
  const Ref<IScreenSystem> screen = GameApp::Interface().GetSystem<IScreenSystem>();
  const struct {
    int width, height;
    bool portrait;
    Platform platform;
    const char* model;
    float match;
  } cases[] = {{1080, 2400, true, Platform::Android, "", 0},    {1080, 1920, true, Platform::Android, "", 1},
               {1080, 2340, true, Platform::Android, "", 1},    {2400, 1080, true, Platform::Android, "", 1},
               {1920, 1080, false, Platform::Android, "", 0},   {1024, 768, false, Platform::IPhone, "iPhone8", 1},
               {1024, 768, false, Platform::IPhone, "iPad7", 0}};
  const CanvasScaler& scaler = *UIRoot::Instance().CanvasScaler;
  for (const auto& c : cases) {
    Device().screenWidth = c.width, Device().screenHeight = c.height;
    Device().platform = c.platform, Device().model = c.model;
    Run(0.02);
    screen->SetScreenOrientation(c.portrait);
    EXPECT_EQ(scaler.Reference(), c.portrait ? Vec2(720, 1560) : Vec2(1280, 720));
    EXPECT_EQ(scaler.Match(), c.match) << c.width << " x " << c.height << c.model;
  }
}

TEST_F(Scenery, TheScreenTurnsBack) {
  const Ref<IScreenSystem> screen = GameApp::Interface().GetSystem<IScreenSystem>();
  screen->SetScreenOrientation(true);
  screen->ResumeScreenOrientation();
  EXPECT_FALSE(screen->GetIsPortrait());
  screen->ResumeScreenOrientation();
  EXPECT_TRUE(screen->GetIsPortrait());
  screen->SetScreenOrientation(true);
  screen->ResumeScreenOrientation();
  EXPECT_TRUE(screen->GetIsPortrait()) << "it was upright before, too";
  EXPECT_EQ(ScreenSettings().orientation, ScreenOrientation::Portrait);
}

}  // namespace
