#include "slot/machine/reel_windows.h"

#include "engine/tween.h"

ReelWindows::ReelWindows(SlotGame& board) : board_(&board), rows_(board.Reels.size(), board.RowCount) {
  const float width = float(board.SymbolSize), height = width * float(board.RowCount);
  for (const Ref<UISGReel>& reel : board.Reels) {
    Node* const window = Node::Create("Window" + std::to_string(reel->ID), reel->node->Parent());
    window->Add<RectMask>();
    window->pivot = {0.5F, 0};
    window->SetSize({width, height});
    window->SetLocalPosition(reel->node->LocalPosition() - Vec3(0, height / 2));
    const Vec3 place = reel->node->Position();
    reel->node->SetParent(window);
    reel->node->anchorMin = reel->node->anchorMax = {0.5F, 0};  // the reel doesn't move while the window grows
    reel->node->SetPosition(place);
    windows_.push_back(window);
  }
}

void ReelWindows::Open(int reel, int rows, float seconds) {
  rows_[std::size_t(reel)] = rows;
  const Ref<Node> window = windows_[std::size_t(reel)];
  const float height = float(board_->SymbolSize * rows);
  if (seconds <= 0) return window->SetHeight(height);
  TweenTo([window] { return window->Size().y; }, [window](float now) { window->SetHeight(now); }, height, seconds)
      ->SetTarget(*window);
}
