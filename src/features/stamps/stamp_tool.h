#pragma once

#include "slot/tools/theme_tool_item.h"

// A spin has won stamps: they fly to their tool.
class StampTips : public ThemeToolTips {
 public:
  void Show() override;

 private:
  Element<Node> newList{*this, "newList"};
};

// The stamps beside the reels.
class ToolStamp : public ThemeToolItem {
  void InitUI() override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;
};
