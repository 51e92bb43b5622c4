#pragma once

#include "ui/panels/system_view.h"

struct UICommonRuleData : UIPanelData {
  int page = 0;  // the one that is shown first
};

// Pages of help with arrows and a way back. Any screen does whose "GameObject" holds nodes with "Rule" in their names:
// these are the pages, in their order. "Points" may hold a dot for each, "Point1" ..., with its mark "Light".
class UICommonRule : public SystemView {
 public:
  bool IsShowPoint = true;

  UICommonRule() { BNeedShowSound = true; }

  void SetPage(int page);  // beyond an end it goes on at the other one

 protected:
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnInit() override;

  int CurPage() const { return _curPage; }
  const std::vector<Ref<Node>>& PageList() const { return _pageList; }

 private:
  void InitUI();
  void ShowLights();

  Element<Node> _root{*this, "GameObject"};
  Element<Button> _buttonLeft{*this, "GameObject/Left"}, _buttonBack{*this, "GameObject/Back"},
      _buttonRight{*this, "GameObject/Right"};
  std::vector<Ref<Node>> _pageList, arrListPoint;
  int _curPage = 0;
};
