#include "slot/board/rolling_copies.h"

#include "engine/ui/canvas.h"

RollingCopies::RollingCopies(SlotGame& board, Node& place, std::function<Rect(int)> openOf)
    : board_(&board), place_(&place), openOf_(std::move(openOf)) {}

Node& RollingCopies::WindowOf(int reel) {
  Ref<Node>& window = windows_[reel];
  if (window) return *window;
  const Rect open = openOf_(reel);
  window = Node::Create("Window", place_.Get());
  window->Add<RectMask>();
  window->SetSize({open.width, open.height});
  window->SetPosition(board_->node->ToWorld(open.Center()));
  return *window;
}

void RollingCopies::Follow(const std::function<bool(int, int)>& isWanted) {
  for (const Ref<UISGReel>& reel : board_->Reels)
    for (int cell = 0; cell < reel->CellCount(); ++cell) {
      const int symbol = reel->ValueAt(cell);
      const Node* const rolls = reel->Status() == ReelStatus::stop ? nullptr : reel->CellAt(cell);
      Rolling& shown = rolling_[{reel->ID, cell}];
      const bool wanted = rolls && rolls->ActiveSelf() && isWanted(reel->ID, symbol);
      if (shown.copy && (!wanted || shown.symbol != symbol)) shown.copy->DestroyLater(), shown = {};
      if (!wanted) continue;
      if (!shown.copy) shown = {symbol, rolls->Copy(&WindowOf(reel->ID))};
      shown.copy->SetPosition(rolls->Position());
    }
}
