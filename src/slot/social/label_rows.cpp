#include "slot/social/label_rows.h"

#include <algorithm>

#include "engine/ui/canvas.h"
#include "ui/panels/layer_manager.h"

LabelRows& LabelRows::Put(Node& rows, Node& label, bool isUsual) {
  rows.GetOrAdd<CanvasGroup>()->Set(false);
  rows.SetActive(true);
  auto* const itself = rows.Add<LabelRows>();
  itself->label_ = &label;
  itself->isUsual_ = isUsual;
  return *itself;
}

// Moves the rows into the bottom bar. Waits for a frame, because the label first looks up its elements in these rows.
void LabelRows::OnFrame() {
  if (!label_) return node->DestroyLater();
  if (std::exchange(isNew_, false)) return;
  if (!isThere_) {
    const Ref<UIPanel> bar = LayerManager::FindPanel("UIBottomNormalNode");
    Node* const place = bar ? bar->node->FindDeep("nUser") : nullptr;
    if (!place) return;
    node->SetParent(place, Keep::Local);
    isThere_ = true;
  }
  node->Get<CanvasGroup>()->Set(IsChosen() || (isUsual_ && !IsOtherChosen()));
}

bool LabelRows::IsChosen() const { return label_ && label_->Active() && GroupsOver(*label_).alpha > 0; }
bool LabelRows::IsOtherChosen() const {
  return std::ranges::any_of(node->Parent()->Children(), [this](const Node* other) {
    const auto* const rows = other->Get<LabelRows>();
    return rows && rows != this && rows->IsChosen();
  });
}
