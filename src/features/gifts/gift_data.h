#pragma once
// Data for opening the gifts' panels.

#include "api/report.h"
#include "framework/ui_panel.h"

enum class PopScene;

struct UINormalGiftData : UIPanelData {
  int zfSceneID = Define::C_Report::ZFSceneID::HallNormalGift;
  PopScene popScene{};
};
struct UILimitGiftData : UIPanelData {
  int zfSceneID = 0;
  PopScene popScene{};
};
struct UIMonthCardData : UIPanelData {
  int zfSceneID = Define::C_Report::ZFSceneID::HallMonthCard;
  PopScene popScene{};
};
struct UIMonthCardInfoData : UIPanelData {
  int mcType = 0;
};

struct UISpeedGiftData : UIPanelData {
  int ZFSceneID = 0;  // where in the game the offer was opened, for reports (api/report.h)
  int popScene = 0;
};
struct UIFirstPayGiftData : UIPanelData {
  int ZFSceneID = 0;
  int popScene = 0;
};
