#pragma once
// What panels are opened with that every feature may open by their id:
//
//   LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = "Saved"});

#include <string>

#include "app/events/kinds.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

struct UIToastData : UIPanelData {
  std::string msg;
};
struct UIFirstGiftData : UIPanelData {
  int id = 0;
  PopScene popScene{};
};
struct UIFirstGift2Data : UIPanelData {
  int id = 0;
  int zfSceneID = 0;
  PopScene popScene{};
};
struct UISawPuzzleData : UIPanelData {
  int themeID = 1030;
  msg::Sub<PlatEvent::Rsp_OutNewThemeCard> rsp;
};
