#include "slot/machine/reel_taps.h"

#include "slot/machine/machine_view.h"

static Rect PlaceOf(const Node& node) { return node.ToParent().Box(node.LocalRect()); }

void ReelTaps::OnStart() { home_ = PlaceOf(*node); }

void ReelTaps::OnFrame() {
  const Rect boards = node->GetAbove<MachineView>()->Shown() == 0 ? home_ : Boards();
  if (boards.width <= 0) return;
  node->SetSize(boards.Size());
  node->SetLocalPosition(Vec2{boards.x, boards.y} + boards.Size() * node->pivot);
}

Rect ReelTaps::Boards() const {
  constexpr float kInfinity = 1e6F;
  const Matrix toParent = node->Parent()->ToWorld().Inverse();
  Vec2 low{kInfinity, kInfinity}, high{-kInfinity, -kInfinity};
  for (const Ref<SlotGame>& board : node->GetAbove<MachineView>()->Boards()) {
    if (!board->node->Active()) continue;
    const auto cover = [&](const Rect& part) {
      const Rect seen = (toParent * board->node->ToWorld()).Box(part);
      low = {std::min(low.x, seen.Left()), std::min(low.y, seen.Bottom())};
      high = {std::max(high.x, seen.Right()), std::max(high.y, seen.Top())};
    };
    cover(board->node->LocalRect());  // the whole board, including its closed rows
    const int columns = int(board->Reels.size()) / std::max(board->cellRows, 1);
    for (int column = 0; column < columns; ++column) cover(board->VisibleArea(column));
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
