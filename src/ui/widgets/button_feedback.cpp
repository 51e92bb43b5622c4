#include "ui/widgets/button_feedback.h"

#include "api/challenge.h"
#include "api/constants.h"
#include "api/names.h"
#include "api/slot.h"
#include "engine/log.h"
#include "framework/audio_kit.h"

namespace {

constexpr double kGuard = 0.2;  // seconds

std::string_view SoundOf(UIButtonScaleType type) {
  using namespace Define::C_Audio;
  switch (type) {
    case UIButtonScaleType::Click:
      return COMMON_CLICK;
    case UIButtonScaleType::Close:
      return COMMON_CLOSE;
    case UIButtonScaleType::Tip:
      return HALL_TIPS;
    default:
      return {};
  }
}

}  // namespace

void UIButtonScale::OnWake() {
  mBtn = node->Get<Button>();
  initScale = node->scale;
  if (node->Get<IButtonAutoClick>()) IsChangeChild = false;
}
void UIButtonScale::OnStart() {
  if (!finger_) initScale = node->scale;
}
void UIButtonScale::OnEnable() {
  Cancel(guard_);
  bIgnore = false;
}

void UIButtonScale::OnPointerDown(const PointerEvent& event) {
  if (!MayPress() || bIgnore) return;
  bIgnore = true;
  guard_ = After(
      *this, kGuard, [this] { bIgnore = false; }, Define::C_Common::IsEnterSocial ? Clocked::Real : Clocked::Game);
  finger_ = event.pointer;
  if (IsCanScale()) Look(downScale, downOpacity);
  if (const auto sound = SoundOf(ButtonType); IsPlaySound && !sound.empty()) AudioKit::PlaySound(std::string(sound));
}

void UIButtonScale::OnPointerUp(const PointerEvent&) { Release(); }

void UIButtonScale::OnFrame() {
  if (finger_ && !UnderFinger()) Release();
}

// Within its size at rest: a button that shrinks does not leave the finger.
bool UIButtonScale::UnderFinger() const {
  for (const Touch& touch : Input::Touches())
    if (touch.finger == *finger_) {
      const float shrunk = initScale.x != 0 ? node->scale.x / initScale.x : 1;
      return node->LocalRect().Contains(Input::ScreenToLocal(*node, touch.position) * shrunk);
    }
  return false;
}

void UIButtonScale::Release() {
  finger_.reset();
  if (IsCanScale()) Look(upScale, upOpacity);
}

void UIButtonScale::Look(float scale, float opacity) {
  node->scale = initScale * scale;
  if (IsCanChangeChild())
    UpdateChildrenOpacity(opacity);
  else
    UpdateOpacity(opacity);
}

// What can't be seen only catches presses.
static void SetSeenAlpha(Graphic* graphic, float alpha) {
  if (graphic && graphic->Alpha() > 0) graphic->SetAlpha(alpha);
}

void UIButtonScale::UpdateOpacity(float alpha) {
  SetSeenAlpha(node->Get<Image>(), alpha);
  SetSeenAlpha(node->Get<Text>(), alpha);
}

void UIButtonScale::UpdateChildrenOpacity(float alpha) {
  for (Image* image : node->GetAllBelow<Image>()) SetSeenAlpha(image, alpha);
  for (Text* text : node->GetAllBelow<Text>()) SetSeenAlpha(text, alpha);
}

void UIButtonScale::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIButtonScale&>(other);
  downScale = from.downScale, upScale = from.upScale;
  downOpacity = from.downOpacity, upOpacity = from.upOpacity;
  IsPlaySound = from.IsPlaySound, ButtonType = from.ButtonType;
  IsChangeChild = from.IsChangeChild, IsNeedScaleChange = from.IsNeedScaleChange;
}

// --- Long presses ---

void UIButtonLongPress::OnPointerDown(const PointerEvent&) {
  isPointerDown = true;
  pointerDownTime = Time::Now();
  SendCommand<Publish<NotifyBtnPressDownEvent>>();
}

void UIButtonLongPress::OnFrame() {
  if (isPointerDown && Time::Now() - pointerDownTime >= longPressDuration) OnLongPress();
}

void UIButtonLongPress::OnPointerUp(const PointerEvent&) {
  const double now = Time::Now();
  if (isPointerDown && now - pointerDownTime >= longPressDuration)
    OnLongPress();
  else if (isPointerDown && now - lastClickTime >= clickInterval)
    OnClick();
  isPointerDown = false;
  SendCommand<Publish<NotifyBtnPressUpEvent>>();
}

void UIButtonLongPress::TellClick() { SendCommand<Publish<NotifyBtnShortClickEvent>>(); }
void UIButtonLongPress::TellLongPress() { SendCommand<Publish<NotifyBtnLongPressEvent>>(); }

void UIButtonLongPress::OnClick() {
  lastClickTime = Time::Now();
  LogInfo("Button Clicked!");
  TellClick();
}

void UIButtonLongPress::OnLongPress() {
  isPointerDown = false;
  LogInfo("Button Long Pressed!");
  TellLongPress();
}

void UIButtonLongPress::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIButtonLongPress&>(other);
  longPressDuration = from.longPressDuration, clickInterval = from.clickInterval;
}
