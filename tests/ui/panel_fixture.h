#pragma once
// Panels without any content, in a game whose scene, lobby and downloads the test plays.

#include <gtest/gtest.h>

#include "../null_lobby.h"
#include "api/panel_id.h"
#include "app/scene/scene_system.h"
#include "engine/folders.h"
#include "engine/stand_ins.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "game/game_nets.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

namespace LayerID = Define::C_Layer::LayerID;

struct PanelFixture : testing::Test {
  struct Scene : SceneSystem {
    bool inGame = false;
    bool IsInGame() const override { return inGame; }
  };
  struct Lobby : NullLobbySystem {
    Define::C_UILobby::LobbyBtnIDEnum missing{};
    bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum ID, bool, int) override { return ID == missing; }
  };

  Engine engine;
  Scene& scene = *new Scene;
  Lobby& lobby = *new Lobby;
  std::string story;  // what was heard, a word each

  PanelFixture() {
    Folders::SetContent(testing::TempDir() + "no content");
    UseGameNets();
    UseStandIns();
    UseStandInBundles();
    ResKit::Init();
    UIKitWithResKitInit::Init();
    GameApp::Interface().RegisterSystem<ISceneSystem>(&scene);
    GameApp::Interface().RegisterSystem<ILobbySystem>(&lobby);
  }
  ~PanelFixture() override {
    UIKit::CloseAllPanel();
    engine.RunFrame(0.01);  // ends the parts that were replaced
  }

  void Run(double seconds) { engine.RunFor(seconds, 0.01); }
  std::string Told() { return std::exchange(story, {}); }
  template <class Event>
  void Hear(std::function<std::string(const Event&)> word) {
    GameApp::Interface().RegisterEvent<Event>(*UIKit::Root().node,
                                              [this, word](const Event& event) { story += word(event) + " "; });
  }
  static std::string Open() {  // the names of the open panels, from the lowest to the highest
    std::string names;
    for (const Node* child : UIKit::Root().SystemUI->Children())
      if (const auto* panel = child->Get<UIPanel>(); panel && panel->Info()) names += child->name + " ";
    return names;
  }
};
