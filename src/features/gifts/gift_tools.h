#pragma once
// The gifts' buttons beside the reels. Each is shown whenever the lobby has its button.

#include "engine/ui/controls.h"
#include "slot/tools/theme_tool_item.h"

struct GiftTool : ThemeToolItem {
  void InitUI() override { Refresh(); }
  void OnListenEvent() override;
  virtual void Refresh();
};

struct ToolSpeedGift : GiftTool {};
struct ToolMonthCard : GiftTool {
  void OnListenEvent() override;
};
struct ToolFirstPayGift : GiftTool {};

class ToolNormalGift : public GiftTool {  // looks different every few days
  Element<Image> Icon{*this, "Icon"};
  void Refresh() override;
};

class ToolLimitGift : public GiftTool {
  Element<Text> lTime{*this, "lTime"};
  void Refresh() override;
};
