#pragma once

#include "slot/tools/theme_tool_item.h"

// A tip: the player has won a key that can be tried now.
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
