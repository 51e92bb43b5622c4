#pragma once
// What a machine pays: pages that its template supplies. Their amounts follow the machine's base bet.

#include "ui/panels/system_view.h"

struct UIPayTableData : UIPanelData {
  int widest = 6;         // digits of the largest amount
  int amounts = INT_MAX;  // so many texts are multiples of the base bet; the others stand as they are written ...
  const char* unit = "";  // ... with this behind them
};

class UIPayTable : public SystemView {
 public:
  UIPayTable() { BNeedShowSound = true; }

 protected:
  void OnInit() override;
  void OnListenButton() override;
  virtual void ShowText();

  std::vector<Ref<Text>> textList_;  // of all pages

 private:
  Element<Button> Left{*this, "Left"}, Back{*this, "Back"}, Right{*this, "Right"};
  void ShowPage(int page);
  std::vector<Ref<Node>> pages_;
  int curPage_ = 0;
};
