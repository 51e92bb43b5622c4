#include "ui/panel_fixture.h"

#include "app/scene/scene_system.h"
#include "engine/folders.h"
#include "engine/stand_ins.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "game/game_nets.h"
#include "null_lobby.h"

namespace {

struct PlayedScene : SceneSystem {
  explicit PlayedScene(const PanelFixture::Scene& scene) : scene(scene) {}
  const PanelFixture::Scene& scene;
  bool IsInGame() const override { return scene.inGame; }
};
struct PlayedLobby : NullLobbySystem {
  explicit PlayedLobby(const PanelFixture::Lobby& lobby) : lobby(lobby) {}
  const PanelFixture::Lobby& lobby;
  bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum ID, bool, int) override { return ID == lobby.missing; }
};

}  // namespace

PanelFixture::PanelFixture() {
  Folders::SetContent(testing::TempDir() + "no content");
  UseGameNets();
  UseStandIns();
  UseStandInBundles();
  ResKit::Init();
  UIKitWithResKitInit::Init();
  GameApp::Interface().RegisterSystem<ISceneSystem>(new PlayedScene(scene));
  GameApp::Interface().RegisterSystem<ILobbySystem>(new PlayedLobby(lobby));
}
