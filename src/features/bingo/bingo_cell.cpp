#include "features/bingo/bingo_cell.h"

#include "base/texts.h"
#include "engine/tween.h"

void NumItem::Show(ItemState state) {
  state_ = state;
  marked->SetActive(state == ItemState::Ban);
  yellowStar->SetActive(state == ItemState::Ban);
  num->Show(state != ItemState::Ban);
  select->Show(state == ItemState::Select);
  lst->SetActive(false);
}

void NumItem::Init(int value) {
  num->SetText(TextOf(value));
  yellowStar->scale = {1, 1, 1};
  Show(value == 0 ? ItemState::Ban : ItemState::Normal);
}

void NumItem::SetSelectable(bool isOffered) {
  constexpr float kMinScale = 0.92F, kBreathTime = 0.5F;
  if (state_ == ItemState::Ban || isOffered == (state_ == ItemState::Select)) return;
  Show(isOffered ? ItemState::Select : ItemState::Normal);
  select->node->scale = {1, 1, 1};
  if (isOffered) ScaleTo(*select->node, kMinScale, kBreathTime)->SetLoops(-1, Loop::Yoyo)->SetTarget(*select);
}

void NumItem::Mark() {
  constexpr float kFlashTime = 0.3F;
  Show(ItemState::Ban);
  yellowStar->scale = {0, 0, 1};
  ScaleTo(*yellowStar, 1, kFlashTime)->SetEase(Ease::OutBack);
}

void NumItem::ShowLineAnim() {
  constexpr float kTurnTime = 0.8F;
  Tweens::Kill(yellowStar.Get());  // ends the star's last animation, which may still be running
  yellowStar->scale = {1, 1, 1};
  yellowStar->rotation = {};
  RotateTo(*yellowStar, {0, 0, -72}, kTurnTime)->OnComplete([star = Ref<Node>(yellowStar)] {
    if (star) star->rotation = {};
  });
  PunchScale(*yellowStar, {0.3F, 0.3F, 0}, kTurnTime);
}

void NumItem::ShowLast() {
  constexpr Color kLastNumberColor{0, 240 / 255.F, 1, 1};
  constexpr float kShowTime = 2, kJumpTime = 1;
  if (state_ == ItemState::Ban) return;
  lst->SetActive(true);
  num->SetColor(kLastNumberColor);
  Delayed(kShowTime, [this] { num->SetColor({}); })->SetTarget(*this);
  PunchScale(*num->node, {0.3F, 0.3F, 0}, kJumpTime);
}
