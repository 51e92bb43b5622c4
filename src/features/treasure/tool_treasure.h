#pragma once

#include "slot/tools/theme_tool_item.h"

// A tip beside the reels: the player has won a key, and can try it on a chest now.
class TreasureTips : public ThemeToolTips {
 public:
  void Show() override;

 private:
  void OnListenButton() override;
  Element<Button> BtnEnter{*this, "BtnEnter"};
};

class ToolTreasure : public ThemeToolItem {
  void InitUI() override { Refresh(); }
  void OnListenEvent() override;
  void Refresh();
  void ShowTrigTip();
};
