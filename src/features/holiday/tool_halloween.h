#pragma once

#include "slot/tools/theme_tool_item.h"

class ToolHalloween : public ThemeToolItem {
 public:
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

 private:
  void InitUI() override { Refresh(); }
  void OnListenEvent() override;
  void Refresh();
  void ShowBetTip();
  Ref<ThemeToolTips> betTip_;
};
