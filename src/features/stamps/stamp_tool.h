#pragma once

#include "slot/tools/theme_tool_item.h"

// Shows stamps that a spin has won. They fly to the stamps' button beside the reels.
class StampTips : public ThemeToolTips {
 public:
  void Show() override;

 private:
  Element<Node> newList{*this, "newList"};
};

// The button beside the reels that opens the stamps.
class ToolStamp : public ThemeToolItem {
  void InitUI() override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;
};
