#pragma once
// Base class for tests of panels. The panels are empty, and stand-ins replace most parts of the game.

#include <gtest/gtest.h>

#include "ui/panels/layer_manager.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}
namespace Define::C_Layer::LayerID {}
namespace LayerID = Define::C_Layer::LayerID;

struct PanelFixture : testing::Test {
  struct Scene {
    bool inGame = false;
  };
  struct Lobby {
    Define::C_UILobby::LobbyBtnIDEnum missing{};  // button of the feature whose files aren't downloaded yet
  };

  // A word for each event so far. Declared before the engine, because events still arrive while the engine is
  // destroyed.
  std::string story;
  Engine engine;
  Scene scene;
  Lobby lobby;

  PanelFixture();
  ~PanelFixture() override {
    UIKit::CloseAllPanel();
    engine.RunFrame(0.01);  // in this frame, parts of the game that were replaced are destroyed
  }

  void Run(double seconds) { engine.RunFor(seconds, 0.01); }
  std::string TakeLog() { return std::exchange(story, {}); }
  template <class Event>
  void Hear(std::function<std::string(const Event&)> word) {
    GameApp::Interface().RegisterEvent<Event>(*UIKit::Root().node,
                                              [this, word](const Event& event) { story += word(event) + " "; });
  }
  static std::string Open() {  // returns the names of the open panels, from the lowest to the highest
    std::string names;
    for (const Node* child : UIKit::Root().SystemUI->Children())
      if (const auto* panel = child->Get<UIPanel>(); panel && panel->Info()) names += child->name + " ";
    return names;
  }
};
