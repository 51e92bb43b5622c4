#pragma once

#include "slot/tools/theme_tool_item.h"

// The growth fund's button beside the reels. It shows the progress to the next gift, or the time left to buy the fund.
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
