#pragma once
// Panels without content, in a small stand-in for the game: the test sets its scene, its lobby and its downloads.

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
    Define::C_UILobby::LobbyBtnIDEnum missing{};  // the module that isn't downloaded yet
  };

  std::string story;  // a word for each event so far; declared first, as events still come while the engine ends
  Engine engine;
  Scene scene;
  Lobby lobby;

  PanelFixture();
  ~PanelFixture() override {
    UIKit::CloseAllPanel();
    engine.RunFrame(0.01);  // destroys the parts that were replaced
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
