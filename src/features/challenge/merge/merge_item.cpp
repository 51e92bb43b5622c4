#include "features/challenge/merge/merge_item.h"

#include "features/challenge/blevel_model.h"
#include "player/config/sprite_atlas_manager.h"

AssetRef<Sprite> MergeItem::PictureOf(int id) {
  return SpriteAtlasManager::Instance().GetSprite("ChallengeIcon", std::to_string(id));
}

void MergeItem::Show(int item, State how, bool isWanted) {
  if (std::exchange(id, item) != item) Content->SetSprite(PictureOf(item));
  state = how;
  freeze->SetActive(how == State::Freeze);
  tlock->SetActive(how == State::Forbidden);
  const MergeBoard::Items& items = BLevelModel::Instance().Items();
  const MergeBoard::Item* const known = items.Find(item);
  const bool isTop =
      known && !known->isWild && known->family != MergeBoard::kGifts && known->level == items.TopLevel(known->family);
  HLevel->SetActive(isTop && how == State::Normal);
  isWanted_ = isWanted && how == State::Normal;
  CanCollect->SetActive(isWanted_);
}

void MergeItem::Pulse(bool pulses) {
  constexpr float kMaxScale = 1.14F, kBeatTime = 0.35F;
  pulses_ = pulses;
  if (scaling_) scaling_->Kill();
  scaling_ = nullptr;
  Content->node->scale = {1, 1, 1};
  if (pulses) scaling_ = ScaleTo(*Content->node, kMaxScale, kBeatTime)->SetLoops(-1, Loop::Yoyo);
}

void MergeItem::ShowLanded() { Scale({1.2F, 1}, 0.2F); }
void MergeItem::ShowMerged() { Scale({0.6F, 1.2F, 1}, 0.15F); }

// Scales the picture step by step. Then the hint goes on, if the item is one.
void MergeItem::Scale(std::initializer_list<float> scales, float stepTime) {
  if (scaling_) scaling_->Kill();
  auto* const steps = Sequence(*Content->node);
  for (const float scale : scales) steps->Append(ScaleTo(*Content->node, scale, stepTime));
  steps->OnComplete([this] {
    scaling_ = nullptr;
    Pulse(pulses_);
  });
  scaling_ = steps;
}

// --- Dragging ---

void MergeItem::OnPointerDown(const PointerEvent& event) {
  if (BLevelModel::Instance().PlayAnim()) return;
  if (pressed) pressed();
  AbstractDragControl::OnPointerDown(event);
}
void MergeItem::OnDrag(const PointerEvent& event) {
  if (this->state != State::Normal) return;
  AbstractDragControl::OnDrag(event);
  if (AbstractDragControl::State() != DragState::Moving) return;
  CanCollect->SetActive(false);
  if (dragged) dragged();
}
// Calls `dropped` first, since it may give the item another cell. Then the base class lets the item fly to its cell.
void MergeItem::OnPointerUp(const PointerEvent& event) {
  if (AbstractDragControl::State() == DragState::Moving && dropped) dropped();
  if (Destroyed()) return;
  CanCollect->SetActive(isWanted_);
  AbstractDragControl::OnPointerUp(event);
}
void MergeItem::LimitMoveRange(Vec2& position) {
  const Vec2 room = (node->Parent()->Size() - node->Size()) / 2;
  position = {std::clamp(position.x, -room.x, room.x), std::clamp(position.y, -room.y, room.y)};
}
