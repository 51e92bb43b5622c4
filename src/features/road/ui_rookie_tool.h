#pragma once

#include "slot/tools/theme_tool_item.h"

// A button beside the reels for new players. It shows the feature that the player unlocks next, and the progress to its
// level.
class UIRookieTool : public ThemeToolItem {
  Element<Image> Content{*this, "Content"}, FillValue{*this, "FillValue"}, Fill{*this, "Fill"};
  Element<Text> FillText{*this, "FillText"};

  void InitUI() override { UpdateUI(); }
  void OnListenEvent() override;
  void UpdateUI();
};
