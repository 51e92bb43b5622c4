#include "engine/ui/loose_layout.h"

#include "engine/ui/scroll_view.h"

namespace {

constexpr float kGap = 10;

bool AnyPileUp(const std::vector<Node*>& children) {
  for (std::size_t i = 1; i < children.size(); ++i)
    if (Vec2(children[i]->LocalPosition()) == Vec2(children[i - 1]->LocalPosition())) return true;
  return false;
}

}  // namespace

void LooseLayout::Arrange() {
  std::vector<Node*> children = Arranged();
  std::erase_if(children, [](const Node* child) { return child->Size().x * child->Size().y <= 0; });
  if (!AnyPileUp(children)) return;
  const Vec2 room = node->Size();
  // A row of children. Rows are filled from the top, each as far as the width allows.
  struct Row {
    std::size_t begin, end;
    float width, height;
  };
  std::vector<Row> rows;
  for (std::size_t i = 0; i < children.size(); ++i) {
    const Vec2 size = children[i]->Size();
    if (rows.empty() || rows.back().width + kGap + size.x > room.x + 1) rows.push_back({i, i, -kGap, 0});
    rows.back().end = i + 1;
    rows.back().width += kGap + size.x;
    rows.back().height = std::max(rows.back().height, size.y);
  }
  float height = kGap;
  for (const Row& row : rows) height += row.height + kGap;
  const auto* view = node->GetAbove<ScrollView>();
  if (view && view->content.Get() == node) node->SetHeight(std::max(height, view->viewport->Size().y));
  // If the children don't fit, they are made smaller, except in a scroll view, where the player can scroll.
  const float by = view ? 1 : std::min(1.f, room.y / height);
  float y = kGap * by + (view ? 0 : std::max(0.f, room.y - height) / 2);
  for (const Row& row : rows) {
    float x = (room.x - row.width * by) / 2;
    for (std::size_t i = row.begin; i < row.end; ++i) {
      Node& child = *children[i];
      const Vec2 size = child.Size();
      if (by < 1) child.scale = {by, by, 1};
      child.anchorMin = child.anchorMax = {0, 1};
      child.sizeDelta = size;
      child.anchoredPosition = {x + size.x * by * child.pivot.x, -y - size.y * by * (1 - child.pivot.y)};
      x += (size.x + kGap) * by;
    }
    y += (row.height + kGap) * by;
  }
}
