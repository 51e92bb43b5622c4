#pragma once

#include "slot/tools/theme_tool_item.h"

// Beside the reels: the feature that opens next, and how far it is.
class UIRookieTool : public ThemeToolItem {
  Element<Image> Content{*this, "Content"}, FillValue{*this, "FillValue"}, Fill{*this, "Fill"};
  Element<Text> FillText{*this, "FillText"};

  void InitUI() override { UpdateUI(); }
  void OnListenEvent() override;
  void UpdateUI();
};
