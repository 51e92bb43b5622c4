#pragma once

#include "slot/tools/theme_tool_item.h"

// The button beside the reels that shows the next feature of the road, and the progress to its level.
class UIRookieTool : public ThemeToolItem {
  Element<Image> Content{*this, "Content"}, FillValue{*this, "FillValue"}, Fill{*this, "Fill"};
  Element<Text> FillText{*this, "FillText"};

  void InitUI() override { UpdateUI(); }
  void OnListenEvent() override;
  void UpdateUI();
};
