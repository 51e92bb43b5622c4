#include "ui/widgets/ui_common_rule.h"

#include "api/quest.h"

void UICommonRule::OnListenButton() {
  _buttonLeft->Click([this] { SetPage(_curPage - 1); });
  _buttonRight->Click([this] { SetPage(_curPage + 1); });
  _buttonBack->Click([this] { CloseSelf(); });
}

void UICommonRule::OnListenEvent() {
  Listen<CloseQuestChapterEvent>([this] { CloseSelf(); });
}

void UICommonRule::OnInit() {
  InitUI();
  SetPage(Data<UICommonRuleData>()->page);
}

void UICommonRule::InitUI() {
  for (Node* child : _root->Children())
    if (child->name.find("Rule") != std::string::npos) _pageList.push_back(child);
  Node* const points = _root->Find("Points");
  if (!points) return;
  points->SetActive(IsShowPoint);
  for (int i = 1; IsShowPoint && i <= points->ChildCount(); ++i)
    arrListPoint.push_back(points->Find("Point" + std::to_string(i)));
}

void UICommonRule::SetPage(int page) {
  const int count = int(_pageList.size());
  _curPage = page < 0 ? std::max(0, count - 1) : page >= count ? 0 : page;
  for (int i = 0; i < count; ++i)
    if (_pageList[i]) _pageList[i]->SetActive(i == _curPage);
  ShowLights();
  _buttonLeft->Show(_curPage > 0);
  _buttonRight->Show(_curPage < count - 1);
}

void UICommonRule::ShowLights() {
  for (int i = 0; i < int(arrListPoint.size()); ++i)
    if (Node* const light = arrListPoint[i] ? arrListPoint[i]->Find("Light") : nullptr) light->SetActive(i == _curPage);
}

template const PanelClass& PanelOf<UICommonRule>();
