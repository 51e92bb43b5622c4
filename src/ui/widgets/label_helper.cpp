#include "ui/widgets/label_helper.h"

#include "api/sound.h"
#include "engine/log.h"
#include "ui/widgets/tab_look.h"

namespace {

void ShowPart(Node* node, std::string_view name, bool shown) {
  if (Node* const part = node ? node->Find(name) : nullptr) part->SetActive(shown);
}

void Dim(Button& arrow, bool dim) { arrow.node->GetOrAdd<CanvasGroup>()->SetAlpha(dim ? 0.5f : 1); }

}  // namespace

// --- Common to all rows of tabs ---

void LabelStrip::InitEntity() { CollectTabs(); }

void LabelStrip::CollectTabs() {
  const Node* const tabs = tabs_.Present();
  if (!tabs) return;
  for (Node* tab : std::vector(tabs->Children().begin(), tabs->Children().end())) {
    const int index = TabCount();
    aliveLabel.push_back(tab->Find("Active"));
    staticLabel.push_back(tab->GetOrAdd<Button>()->Click(*this, [this, index] {
      if (labelObj) PickLabel(index);
    }));
  }
}

void LabelStrip::MakeTabs() {
  constexpr float kMaxWidth = 220, kHeight = 76;
  const int count = int(labelObj->labelClickActions.size());
  const float width = std::min(kMaxWidth, std::max(tabs_->Size().x, 600.f) / float(std::max(1, count)));
  for (int i = 0; i < count; ++i) {
    const std::string caption = i < int(labelObj->captions.size()) ? labelObj->captions[i] : std::to_string(i + 1);
    Button* const tab = AddButton(&*tabs_, "Tab" + std::to_string(i + 1), {width - 8, kHeight}, caption);
    tab->node->anchoredPosition.x = (float(i) - float(count - 1) / 2) * width;
    Image* const mark = AddImage(tab->node, "Active", {width - 40, 6});
    mark->color = {1, 0.85f, 0.3f, 1};
    mark->node->anchoredPosition.y = -kHeight / 2 - 4;
    mark->node->SetActive(false);
  }
}

void LabelStrip::InjectData(std::any data) {
  if (LabelObj* const given = std::any_cast<LabelObj>(&data)) {
    labelObj = std::move(*given);
    if (staticLabel.empty()) {
      if (!tabs_ || tabs_->ChildCount() == 0) MakeTabs();
      CollectTabs();
    }
    UpdateEntity();
  } else {
    LogError("注入数据错误,请检查");
  }
}

Node* LabelStrip::TabAt(int index) const {
  return index >= 0 && index < TabCount() && staticLabel[index] ? staticLabel[index]->node : nullptr;
}

void LabelStrip::HideAllLabel() {
  for (int i = 0; i < TabCount(); ++i)
    if (const Node* const tab = TabAt(i)) ShowTabAs(*tab, false);
}

void LabelStrip::Choose(int index) {
  HideAllLabel();
  if (!TabAt(index)) return LogError("数组越界,请检查初始化的数据");
  ShowTabAs(*TabAt(index), true);
  RunAction(index);
}

void LabelStrip::RunAction(int index) {
  if (!labelObj || index >= int(labelObj->labelClickActions.size())) return;
  if (const auto action = labelObj->labelClickActions[index]) action();
}

// --- A row that shows all its tabs ---

void LabelHelper::PickLabel(int index) {
  GetSystem<ISoundSystem>()->PlaySound("common_choose");
  Choose(index);
}

void LabelHelper::ControlLabel(int index, bool active, bool) {
  if (Node* const tab = TabAt(index); tab && !tab->Active()) tab->SetActive(active);
}

// --- A row that shows one tab at a time ---

void LabelHelperPoint::InitEntity() {
  LabelHelper::InitEntity();
  taking_.assign(TabCount(), true);
  _points = node->Find("Points");
  if (_points) _points->SetActive(IsShowPoint);
  for (int i = 0; _points && IsShowPoint && i < _points->ChildCount(); ++i) {
    arrListPoint.push_back(_points->Find("Static" + std::to_string(i + 1)));
    ShowPart(arrListPoint.back().Get(), "Active", i == 0);
  }
  _buttonLeft->Click([this] { PickLabel(GetLastIndex(_curPage)); });
  _buttonRight->Click([this] { PickLabel(GetNextIndex(_curPage)); });
}

int LabelHelperPoint::GetNextIndex(int index) const {
  do ++index;
  while (index >= 0 && index < TabCount() && !taking_[index]);
  return index;
}

int LabelHelperPoint::GetLastIndex(int index) const {
  do --index;
  while (index >= 0 && index < TabCount() && !taking_[index]);
  return index;
}

void LabelHelperPoint::PickLabel(int index) {
  if (index < 0 || index >= TabCount()) return;
  GetSystem<ISoundSystem>()->PlaySound("common_choose");
  _curPage = index;
  for (int i = 0; i < TabCount(); ++i)
    if (Node* const tab = TabAt(i)) tab->SetActive(i == index);
  if (!taking_[index]) {
    taking_[index] = true;
    UpdatePoint();
  }
  for (int i = 0; i < int(arrListPoint.size()); ++i) {
    if (i == index && arrListPoint[i]) arrListPoint[i]->SetActive(true);
    ShowPart(arrListPoint[i].Get(), "Active", i == index);
  }
  ShowArrows();
  RunAction(index);
}

void LabelHelperPoint::ShowArrows() {
  Dim(*_buttonLeft, GetLastIndex(_curPage) < 0);
  Dim(*_buttonRight, GetNextIndex(_curPage) >= TabCount());
}

void LabelHelperPoint::UpdatePoint() {
  const bool several = GetTotalCount() > 1;
  if (_points) _points->SetActive(several && IsShowPoint);
  _buttonLeft->Show(several);
  _buttonRight->Show(several);
}

void LabelHelperPoint::ControlLabel(int index, bool active, bool bAutoChange) {
  Node* const tab = TabAt(index);
  if (!tab) return;
  taking_[index] = active;
  tab->SetActive(active);
  if (index < int(arrListPoint.size()) && arrListPoint[index]) arrListPoint[index]->SetActive(active);
  UpdatePoint();
  ShowArrows();
  if (bAutoChange && index == _curPage) PickLabel(0);
}

void LabelHelperPoint::CopyFrom(const Component& other) {
  IsShowPoint = static_cast<const LabelHelperPoint&>(other).IsShowPoint;
}
