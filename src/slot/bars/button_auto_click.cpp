#include "slot/bars/button_auto_click.h"

#include "api/slot.h"
#include "engine/time.h"
#include "ui/current_clock.h"

namespace {
bool isArmed = false;  // true: a button counts down, and no other button can start a countdown
}

ButtonAutoClick::ButtonAutoClick() : isUnscaled_(CurrentClock() == Clocked::Real) {}

void ButtonAutoClick::CopyFrom(const Component& other) {
  const auto& from = dynamic_cast<const ButtonAutoClick&>(other);
  waitTime = from.waitTime, waitTimeTostart = from.waitTimeTostart;
  fillMethod = from.fillMethod, fillOri = from.fillOri;
  needMask = from.needMask;
  needSocialPause = from.needSocialPause, offsetPos = from.offsetPos;
}

void ButtonAutoClick::OnFrame() {
  if (state_ == State::Done || (needSocialPause && GetModel<ISlotGameModel>()->InSocial)) return;
  time_ += isUnscaled_ ? Time::RealDelta() : Time::Delta();
  if (state_ == State::Waiting) {
    if (time_ < waitTimeTostart) return;
    time_ = 0;
    state_ = State::Counting;
    Arm();
  }
  const float whole = waitTime - waitTimeTostart;
  if (shade_) shade_->SetFill(whole > 0 ? std::min(1.F, time_ / whole) : 1);
  if (time_ <= whole) return;
  state_ = State::Done;
  if (button_) button_->FireClick();
}

void ButtonAutoClick::Arm() {
  constexpr Color kShade{0, 0, 0, 0.3F};  // light, so that the button doesn't look disabled
  if (std::exchange(isArmed, true)) return;
  button_ = node->Get<Button>();
  if (button_) button_->Click(*this, [this] { DestroyMask(); });
  if (!needMask) return;
  const Node& target = maskTarget ? *maskTarget : *node;
  const auto* const look = target.Get<Image>();
  if (!look) return;
  Node* const shade = Node::Create("Mask", parent ? parent.Get() : node);
  shade->pivot = target.pivot;
  shade->SetSize(target.Size());
  shade->SetLocalPosition(offsetPos);
  if (!parent) shade->SetAsFirstSibling();  // behind the button's text
  shade_ = shade->Add<Image>();
  shade_->sprite = look->sprite;
  shade_->rayTarget = false;
  shade_->color = kShade;
  shade_->fillMethod = fillMethod;
  shade_->fillOrigin = fillOri;
  shade_->SetFill(0);
}

void ButtonAutoClick::DestroyMask() {
  time_ = 0;
  state_ = State::Done;
  if (shade_) shade_->node->DestroyLater();
  shade_ = nullptr;
}

void ButtonAutoClick::OnDisable() { isArmed = false; }
