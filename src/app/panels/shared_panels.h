#pragma once
// What panels are opened with that every feature may open by their id:
//
//   LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = "Saved"});

#include <string>

#include "framework/ui_panel.h"

struct UIToastData : UIPanelData {
  std::string msg;
};
