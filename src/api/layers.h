#pragma once
// The table of panels: each panel's layer, drawing order, loading sign and downloadable module.

#include <string_view>

#include "framework/ui_level.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace Define::C_Layer {

struct LayerCfg {
  std::string_view name;
  int id = 0;
  UILevel level = UILevel::System;
  bool bShowLoading = true;
  // the feature whose downloadable module contains the panel; none: the panel comes with the app
  C_UILobby::LobbyBtnIDEnum xzType{};
  std::string_view prefabName = {};  // name of the panel's layout; if empty, the panel's name
  int zIndex = 0;                    // drawing order within the level, from 1000 on; a higher number is drawn on top
};

const LayerCfg* GetLayerCfg(int id);  // returns null for an unknown ID
// Adds a panel that isn't in the table in layers.cpp.
void AddLayer(int id);

}  // namespace Define::C_Layer
