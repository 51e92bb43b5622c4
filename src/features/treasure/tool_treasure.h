#pragma once

#include "slot/tools/theme_tool_item.h"

// A key has been won that can be tried at once.
class TreasureTips : public ThemeToolTips {
 public:
  TreasureTips() { closeTime = 5; }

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
