#pragma once
// The panel table: each panel's level, drawing order, loading sign and downloadable module.

#include <string_view>

#include "framework/ui_level.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace Define::C_Layer {

struct LayerCfg {
  std::string_view name;  // of the panel
  int id = 0;
  UILevel level = UILevel::System;
  bool bShowLoading = true;
  C_UILobby::LobbyBtnIDEnum xzType{};  // the feature whose module contains the panel; none: no module
  std::string_view prefabName = {};    // empty: named like the panel's class
  int zIndex = 0;                      // from 1000 on, in the order of the table
};

const LayerCfg* GetLayerCfg(int id);  // none for an unknown id
void AddLayer(int id);                // does nothing if the panel has a row already

}  // namespace Define::C_Layer

struct PanelOpenedEvent {
  int id = 0;
};
