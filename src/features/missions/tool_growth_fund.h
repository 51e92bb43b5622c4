#pragma once

#include "slot/tools/theme_tool_item.h"

// Beside the reels as long as the lobby has its button: the way to the next level, or the time that is left to buy it.
class ToolGrowthFund : public ThemeToolItem {
  void InitUI() override { Refresh(); }
  void OnListenEvent() override;
  void Refresh();
  void ShowTime(std::int64_t end);
  void ShowWay();

  Element<Node> Bar{*this, "Bar"};
  Element<Image> FillValue{*this, "Bar/FillValue"};
  Element<Text> FillText{*this, "Bar/FillText"}, TimeTxt{*this, "TimeTxt"};
};
