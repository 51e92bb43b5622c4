#include "features/treasure/tool_treasure.h"

#include "api/machines.h"
#include "api/panel_ids.h"
#include "api/theme_features.h"
#include "features/treasure/treasure_system.h"
#include "framework/ui_kit.h"
#include "ui/panels/layer_manager.h"

void TreasureTips::OnListenButton() {
  BtnEnter->Click([this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureMain);
    HideTip();
  });
}

void ToolTreasure::Refresh() { node->SetActive(Treasures().IsShow()); }

void ToolTreasure::OnListenEvent() {
  Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) {
    Refresh();
    ShowTrigTip();
  });
  Listen<RspTreasureOutCorKeyEvent>([this](const RspTreasureOutCorKeyEvent&) { ShowTrigTip(); });
  Listen<SlotPauseEvent>([this](const SlotPauseEvent& event) {
    if (!event.needPause) ShowTrigTip();
  });
}

void ToolTreasure::ShowTrigTip() {
  const bool isFree = UIKit::Root().GetTransform(UILevel::System)->ChildCount() == 0;
  if (!node->ActiveSelf() || !Treasures().isoping() || !isFree || !std::exchange(Treasures().IsGetTipKey(), false))
    return;
  GetArchitecture().SendEvent(ThemeToolTopEvent{.pushType = type, .flyTime = 1});
  if (auto* const tip = CreateToolTips<TreasureTips>("TreasureTips")) tip->Show();
}
