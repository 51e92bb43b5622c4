#pragma once
// The pages that explain a machine's rules, with the wins for its lowest bet.

#include "ui/panels/system_view.h"

struct UIPayTableData : UIPanelData {
  int widest = 6;         // maximum number of digits of an amount
  int amounts = INT_MAX;  // number of wins that are shown in coins
  // Wins after the first `amounts` are shown as multiples of the bet, such as "5 TB" (total bet). `unit` is then " TB".
  const char* unit = "";
};

class UIPayTable : public SystemView {
 public:
  UIPayTable() { BNeedShowSound = true; }

 protected:
  void OnInit() override;
  void OnListenButton() override;
  virtual void ShowText();

  std::vector<Ref<Text>> textList_;  // the texts with amounts, on all pages

 private:
  Element<Button> Left{*this, "Left"}, Back{*this, "Back"}, Right{*this, "Right"};
  void ShowPage(int page);
  std::vector<Ref<Node>> pages_;
  int curPage_ = 0;
};
