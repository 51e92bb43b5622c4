#pragma once
// The panel table: each panel's level, drawing order, loading sign and downloadable module.

#include <string_view>

#include "framework/ui_level.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace Define::C_Layer {

struct LayerCfg {
  std::string_view name;  // the panel's name
  int id = 0;
  UILevel level = UILevel::System;
  bool bShowLoading = true;
  // the feature whose downloadable module contains the panel; none: the panel comes with the app
  C_UILobby::LobbyBtnIDEnum xzType{};
  std::string_view prefabName = {};  // name of the panel's layout; empty: the same as the panel's
  int zIndex = 0;                    // drawing order within the level: 1000 for the first row, then rising
};

const LayerCfg* GetLayerCfg(int id);  // none for an unknown id
void AddLayer(int id);                // does nothing if the panel has a row already

}  // namespace Define::C_Layer

struct PanelOpenedEvent {
  int id = 0;
};
