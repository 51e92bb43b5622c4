#pragma once
// What a machine pays: pages that its template supplies. Their amounts follow the machine's base bet.

#include "ui/panels/system_view.h"

class UIPayTable : public SystemView {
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
