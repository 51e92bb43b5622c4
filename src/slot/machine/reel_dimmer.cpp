#include "slot/machine/reel_dimmer.h"

#include "engine/tween.h"
#include "engine/ui.h"

using enum UILineAnimType;

constexpr float kFadeTime = 0.2F;

void ReelDimmer::Come(SlotGame& board, std::function<bool(int)> isAwaited) {
  isAwaited_ = std::move(isAwaited);
  // If the board is already dark, only brightens the symbols that can now win a feature.
  if (std::exchange(isHere_, true)) return Raise(isAwaited_);
  board_ = &board;
  Lay();
  SinkLanded();
}

void ReelDimmer::Leave() {
  if (!std::exchange(isHere_, false) || !board_) return;
  Raise([](int) { return true; });
  FadeTo(*shade_, 0, kFadeTime)->OnComplete([this] {
    if (isHere_) return;
    board_ = nullptr;
    rolling_ = nullptr;
    for (const Ref<Node>& laid : {shade_, above_})
      if (laid) laid->DestroyLater();
  });
}

// Puts a dark shade in front of each reel, but behind the animated symbols.
void ReelDimmer::Lay() {
  const float left = shade_ ? shade_->GetOrAdd<CanvasGroup>()->alpha : 0;  // opacity of a shade that is still fading
  for (const Ref<Node>& last : {shade_, above_})
    if (last) last->DestroyLater();
  Node& layers = *board_->LineAnim()->node;
  const int above = board_->LineAnim()->Layer(UILineAnimType::Symbol).parent->SiblingIndex();
  shade_ = Node::Create("ReelDimmer", &layers);
  shade_->SetSiblingIndex(above);
  above_ = Node::Create("Rolling", &layers);
  above_->SetSiblingIndex(above + 1);
  const int cells = std::max(board_->cellRows, 1);
  uncovered_.clear();
  CoverReels();
  shade_->GetOrAdd<CanvasGroup>()->alpha = left;
  FadeTo(*shade_, 1, kFadeTime);
  rolling_ = std::make_unique<RollingCopies>(*board_, *above_, [board = board_, cells](int reel) {
    const Rect column = board->VisibleArea(reel / cells);
    const float height = column.height / float(cells);
    return Rect{column.x, column.y + height * float(cells - 1 - reel % cells), column.width, height};
  });
}

void ReelDimmer::CoverReels() {
  static constexpr Color kDark{0, 0, 0, 0.6F};
  const auto cover = [this](const Rect& area) {
    if (area.height < 1) return;
    Image* const dark = AddImage(shade_.Get(), "Reel", {area.width, area.height});
    dark->color = kDark;
    dark->rayTarget = false;
    dark->node->SetPosition(board_->node->ToWorld(area.Center()));
  };
  const float high = float(board_->SymbolSize);
  for (int column = 0; column < int(board_->Reels.size()) / std::max(board_->cellRows, 1); ++column) {
    Rect left = board_->VisibleArea(column);  // the part below the last uncovered cell
    for (const Cell at : uncovered_) {
      if (at.x != column) continue;
      const float top = board_->node->FromWorld(board_->Reels[std::size_t(at.x)]->GetCellPos(at.y)).y + high / 2;
      cover({left.x, top, left.width, left.Top() - top});
      left.height = std::min(left.height, top - high - left.y);
    }
    cover(left);
  }
}

// Leaves landed symbols uncovered that can still win a feature. Animated ones are in front of the shade anyway.
void ReelDimmer::Uncover() {
  if (board_->cellRows > 0) return;
  std::vector<Cell> bright;
  for (int x = 0; x < std::ssize(board_->Reels); ++x) {
    const UISGReel& reel = *board_->Reels[std::size_t(x)];
    for (int y = board_->ClosedRows; reel.Status() == ReelStatus::stop && y < board_->RowCount; ++y)
      if (reel.RowAt(y)->ActiveSelf() && isAwaited_(board_->gameResult.GetSymbolValue(x, y))) bright.push_back({x, y});
  }
  if (bright == uncovered_) return;
  uncovered_ = std::move(bright);
  const std::vector<Node*> old(shade_->Children().begin(), shade_->Children().end());
  for (Node* const dark : old) dark->Destroy();
  CoverReels();
}

void ReelDimmer::OnLateFrame() {
  if (!board_) return;
  if (isHere_) SinkLanded(), Uncover();
  // If each cell spins by itself, all spinning symbols stay bright. On whole reels, only symbols that can still win a
  // feature stay bright.
  rolling_->Follow([this](int, int symbol) { return board_->cellRows > 0 || isAwaited_(symbol); });
}

void ReelDimmer::Raise(const std::function<bool(int)>& which) {
  UILineAnim& layers = *board_->LineAnim();
  for (const auto& [at, sunk] : std::map(layers.Layer(SymbolBefore).allSymbol)) {
    const Cell on = board_->OnReel(at);
    if (which(board_->gameResult.GetSymbolValue(on.x, on.y)))
      layers.MoveAnim(at.x, at.y, SymbolBefore, UILineAnimType::Symbol);
  }
}

void ReelDimmer::SinkLanded() {
  for (const auto& [at, landed] : std::map(board_->LineAnim()->Layer(UILineAnimType::Symbol).allSymbol)) {
    const Cell on = board_->OnReel(at);
    if (!isAwaited_(board_->gameResult.GetSymbolValue(on.x, on.y)))
      board_->LineAnim()->MoveAnim(at.x, at.y, UILineAnimType::Symbol, SymbolBefore);
  }
}
