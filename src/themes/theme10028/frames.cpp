#include "themes/theme10028/frames.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10028 {

static constexpr float kCornerScale = 0.5F, kGrowTime = 0.5F;

void Frames::AddLayerTo(SlotGame& board) {
  if (Node* const lines = board.node->Find("WinLines")) lines->SetAsLastSibling();
  Node* const moving = board.LineAnim()->node;
  moving->SetAsLastSibling();
  // frames are drawn in front of the turkeys, which are symbols as tall as a reel
  Node::Create("Frames", moving)->SetSiblingIndex(1);
}

void Frames::Show(SlotGame& board, const std::vector<Cell>& cells, bool pops) {
  constexpr float kPopTime = 0.4F;
  const bool isOther = board_.Get() != &board;
  board_ = &board;
  for (const auto& [at, frame] : std::map(frames_))
    if (isOther || std::ranges::count(cells, at) == 0) {
      if (frame) frame->DestroyLater();
      frames_.erase(at);
    }
  const bool isWide = board.MarginSize > 0;
  for (const Cell at : cells) {
    const bool isThere = at.x >= 0 && at.x < int(board.Reels.size()) && at.y >= 0 && at.y < board.RowCount;
    if (!isThere) continue;
    if (const auto frame = frames_.find(at); frame != frames_.end()) {
      if (frame->second) ShowSoftly(*frame->second, true);
      continue;
    }
    const Vec2 size{float(isWide ? kCellWidth : kCellHeight), float(kCellHeight)};
    Image* const frame =
        AddImage(&LayerOf(board), "Frame", size, Resources::Load<Sprite>(isWide ? "leaf_frame_wide" : "leaf_frame"));
    frame->rayTarget = false;
    frame->node->SetPosition(board.Reels[std::size_t(at.x)]->GetCellPos(at.y));
    frames_[at] = frame->node;
    if (!pops) continue;
    frame->node->scale = {1.5F, 1.5F, 1};
    ScaleTo(*frame->node, 1, kPopTime)->SetEase(Ease::OutBack);
  }
}

Task<> Frames::TurnWild(SlotGame& board, bool isReEnter) {
  constexpr float kWildTime = 0.833F, kEntryTime = 0.5F;
  const Ref<SlotGame> played = &board;
  RemoveCorners();
  for (const auto& [at, frame] : frames_) {
    if (frame) FadeOut(*frame);
    const int symbol = board.gameResult.GetSymbolValue(at.x, at.y);
    if (IsCoin(symbol) || IsBasket(symbol)) {
      const Node& cell = *board.GetCell(at.x, at.y);
      Node* const small = cell.Copy(&LayerOf(board));
      small->SetActive(true);
      small->SetPosition(board.Reels[std::size_t(at.x)]->GetCellPos(at.y));
      small->anchoredPosition = small->anchoredPosition + Vec2{-0.25F * kCellHeight, 0.25F * kCellHeight};
      small->scale = {kCornerScale, kCornerScale, 1};
      corners_[at] = {.symbol = symbol, .small = small};
    }
    if (Node* const before = board.GetCell(at.x, at.y); before && !isReEnter) FadeOver(*before);
    board.ReplaceSymbol(at.x, at.y, kWild);
    if (isReEnter) continue;
    Play("wild_appears");
    if (Node* const wild = board.GetCell(at.x, at.y)) {
      wild->scale = {0.2F, 0.2F, 1};
      ScaleTo(*wild, 1, kEntryTime)->SetEase(Ease::OutBack);
    }
  }
  if (!isReEnter) co_await WaitTimeAsync(kWildTime);
}

Task<> Frames::RestoreSymbols(bool isReEnter) {
  if (corners_.empty() || !board_) co_return;
  if (!isReEnter) {
    for (const auto& [at, corner] : corners_) {
      if (!corner.small) continue;
      ScaleTo(*corner.small, 1, kGrowTime);
      MoveTo(*corner.small, board_->Reels[std::size_t(at.x)]->GetCellPos(at.y), kGrowTime);
    }
    co_await WaitTimeAsync(kGrowTime);
    if (!board_) co_return;
  }
  for (const auto& [at, corner] : corners_) board_->ReplaceSymbol(at.x, at.y, corner.symbol);
  RemoveCorners();
}

void Frames::RestoreSymbolsFor(const std::function<void()>& bring) {
  for (const auto& [at, corner] : corners_) {
    if (!board_) break;
    if (Node* const wild = board_->GetCell(at.x, at.y)) FadeOver(*wild);
    board_->ReplaceSymbol(at.x, at.y, corner.symbol);
  }
  bring();
  for (const auto& [at, corner] : corners_) {
    if (!board_ || !corner.small) continue;
    Node* const moving = board_->LineAnim()->GetAnim(at.x, at.y, UILineAnimType::SymbolAfter2);
    Node& seen = moving ? *moving : *board_->GetCell(at.x, at.y);
    const Vec3 place = seen.Position(), size = seen.scale;
    seen.SetPosition(corner.small->Position());
    seen.scale = size * kCornerScale;
    MoveTo(seen, place, kGrowTime);
    ScaleTo(seen, size, kGrowTime);
  }
  RemoveCorners();
}

void Frames::RemoveCorners() {
  for (const auto& [at, corner] : std::exchange(corners_, {}))
    if (corner.small) corner.small->DestroyLater();
}

}  // namespace Theme10028
