#pragma once

#include "ui/panels/system_view.h"

struct UICommonRuleData : UIPanelData {
  int page = 0;  // number of the page that is shown first
};

// Help pages, with arrows and a back button. In the layout, pages are the nodes with "Rule" in their name.
class UICommonRule : public SystemView {
 public:
  bool IsShowPoint = true;

  UICommonRule() { BNeedShowSound = true; }

  void SetPage(int page);  // Shows a page. -1 shows the last page, and a number that is too high shows the first page.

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
