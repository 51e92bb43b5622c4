#pragma once
// The gifts' buttons beside the reels. A gift's button is visible here while the lobby has a button for the same gift.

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

class ToolNormalGift : public GiftTool {  // The button of the regular gift, whose picture changes every few days.
  Element<Image> Icon{*this, "Icon"};
  void Refresh() override;
};

class ToolLimitGift : public GiftTool {
  Element<Text> lTime{*this, "lTime"};
  void Refresh() override;
};
