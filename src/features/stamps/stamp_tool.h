#pragma once

#include "slot/tools/theme_tool_item.h"

// Stamps won by a spin fly to the stamp tool.
class StampTips : public ThemeToolTips {
 public:
  void Show() override;

 private:
  Element<Node> newList{*this, "newList"};
};

// The stamp tool beside the reels.
class ToolStamp : public ThemeToolItem {
  void InitUI() override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;
};
