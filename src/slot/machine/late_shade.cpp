#include "slot/machine/late_shade.h"

#include "engine/tween.h"
#include "engine/ui.h"

using enum UILineAnimType;

constexpr float kFades = 0.2F;

void LateShade::Come(SlotGame& board, std::function<bool(int)> isAwaited) {
  constexpr float kDark = 0.6F;
  if (std::exchange(isHere_, true)) return;
  board_ = &board;
  isAwaited_ = std::move(isAwaited);
  Lay();
  SinkLanded();
  FadeTo(*node->Get<Image>(), kDark, kFades);
}

void LateShade::Leave() {
  if (!std::exchange(isHere_, false) || !board_) return;
  UILineAnim& layers = *board_->LineAnim();
  for (const auto& [at, sunk] : std::map(layers.Layer(SymbolBefore).allSymbol))
    layers.MoveAnim(at.x, at.y, SymbolBefore, UILineAnimType::Symbol);
  FadeTo(*node->Get<Image>(), 0, kFades);
  Delayed(kFades, [this] {  // the last reel still bounces
    board_ = nullptr;
    rolling_.clear();
    if (window_) window_->DestroyLater();
  })->SetTarget(*node);
}

// Above the lowest layer of what moves, and below the others.
void LateShade::Lay() {
  Node& layers = *board_->LineAnim()->node;
  const int above = board_->LineAnim()->Layer(SymbolBefore).parent->SiblingIndex() + 1;
  node->SetParent(&layers);
  node->SetSiblingIndex(above);
  window_ = Node::Create("Rolling", &layers);
  window_->SetSiblingIndex(above + 1);
  window_->Add<RectMask>();
  const Rect first = board_->SeenOf(0), last = board_->SeenOf(int(board_->Reels.size()) - 1);
  window_->SetSize({last.x + last.width - first.x, first.height});
  window_->SetPosition(board_->node->ToWorld(Vec2{(first.x + last.x + last.width) / 2, first.Center().y}));
}

void LateShade::OnLateFrame() {
  if (!board_) return;
  if (isHere_) SinkLanded();
  FollowRolling();
}

void LateShade::SinkLanded() {
  for (const auto& [at, landed] : std::map(board_->LineAnim()->Layer(UILineAnimType::Symbol).allSymbol))
    if (!isAwaited_(board_->gameResult.GetSymbolValue(at.x, at.y)))
      board_->LineAnim()->MoveAnim(at.x, at.y, UILineAnimType::Symbol, SymbolBefore);
}

// Its copy rides along with each.
void LateShade::FollowRolling() {
  for (const Ref<UISGReel>& reel : board_->Reels)
    for (int cell = 0; cell < reel->CellCount(); ++cell) {
      const int symbol = reel->ValueAt(cell);
      const Node* const rolls = reel->Status() == ReelStatus::stop ? nullptr : reel->CellAt(cell);
      Rolling& shown = rolling_[{reel->ID, cell}];
      const bool isWanted = rolls && isAwaited_(symbol);
      if (shown.copy && (!isWanted || shown.symbol != symbol)) shown.copy->DestroyLater(), shown = {};
      if (!isWanted) continue;
      if (!shown.copy) shown = {symbol, rolls->Copy(window_.Get())};
      shown.copy->SetPosition(rolls->Position());
    }
}
