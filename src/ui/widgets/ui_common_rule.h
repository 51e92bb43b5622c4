#pragma once

#include "ui/panels/system_view.h"

struct UICommonRuleData : UIPanelData {
  int page = 0;  // the page that is shown first
};

// Help pages with arrows and a back button. In the layout, "GameObject" contains the pages: all nodes with "Rule" in
// their names. There may also be "Points" with a dot for each page, "Point1" ..., each of which contains its mark,
// "Light".
class UICommonRule : public SystemView {
 public:
  bool IsShowPoint = true;

  UICommonRule() { BNeedShowSound = true; }

  void SetPage(int page);  // after the last page, the first one follows, and vice versa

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
