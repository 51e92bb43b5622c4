#include "features/treasure/tool_treasure.h"

#include "api/machine_events.h"
#include "api/theme_tools.h"
#include "engine/frame.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_system.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/widgets/pop_tip.h"

void TreasureTips::Show() {
  constexpr float kShowTime = 5;
  PopTip(*node, kShowTime)->OnComplete([this] { node->DestroyLater(); });
}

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
  constexpr double kTipDelay = 0.25;
  if (!node->ActiveSelf() || !Treasures().isoping() || IsCovered() || !Treasures().IsGetTipKey()) return;
  Treasures().MarkTipKeySeen();
  GetArchitecture().SendEvent(ThemeToolTopEvent{.pushType = type, .flyTime = 1});
  ::After(*this, kTipDelay, [this] {
    if (auto* const tip = CreateToolTips<TreasureTips>("TreasureTips")) tip->Show();
  });
}
