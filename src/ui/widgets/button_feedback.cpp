#include "ui/widgets/button_feedback.h"

#include "api/asset_names.h"
#include "api/auto_spin.h"
#include "api/challenge.h"
#include "api/constants.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/ui/names.h"
#include "engine/ui/press.h"
#include "engine/ui/screen.h"
#include "engine/ui/scroll_view.h"
#include "framework/audio_kit.h"
#include "ui/current_clock.h"

namespace {

constexpr double kDoublePressGuard = 0.2;  // seconds after a press in which another one has no effect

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
  if (node->Get<IButtonAutoClick>()) IsChangeChild = false;
}
void UIButtonScale::OnEnable() {
  Cancel(guard_);
  bIgnore = false;
}

void UIButtonScale::OnPointerDown(const PointerEvent& event) {
  if (!MayPress() || bIgnore) return;
  bIgnore = true;
  guard_ = After(*this, kDoublePressGuard, [this] { bIgnore = false; }, CurrentClock());
  Release();  // ends the press of another finger on the same button
  finger_ = event.pointer, pressedAt_ = event.position;
  if (IsNeedScaleChange) Shrink(), Dim();
  const std::string sound(SoundOf(ButtonType));
  AudioSource* const click = IsPlaySound ? AudioKit::PlaySound(sound) : nullptr;
  // A game that all players at a machine play together pauses all sounds, but not those of buttons.
  if (click && Define::C_Common::IsEnterSocial) click->ignorePause = true;
}

void UIButtonScale::OnFrame() {
  if (finger_ && !(MayPress() && UnderFinger())) Release();
}

// True while the finger is on the button, and doesn't scroll a list.
bool UIButtonScale::UnderFinger() const {
  constexpr float kScrolls = 10;
  for (const Touch& touch : Input::Touches())
    if (touch.finger == *finger_) {
      const float part = initScale.x != 0 ? node->scale.x / initScale.x : 1;
      const bool isScrolling =
          (touch.position - pressedAt_).Length() > kScrolls * PixelsPerUnit() && node->GetAbove<ScrollView>();
      return !isScrolling && node->LocalRect().Contains(Input::ScreenToLocal(*node, touch.position) * part);
    }
  return false;
}

void UIButtonScale::Shrink() {
  initScale = node->scale;
  node->scale = shrunk_ = initScale * downScale;
}

// Makes the button darker or paler while it is held. Leaves out invisible graphics, which only take presses.
void UIButtonScale::Dim() {
  for (Graphic* const graphic : IsChangeChild ? node->GetAllBelow<Graphic>() : std::vector{node->Get<Graphic>()})
    if (graphic && graphic->Alpha() > 0) {
      const Color color = graphic->color;
      held_.push_back(
          {graphic, color, {color.r * downLight, color.g * downLight, color.b * downLight, color.a * downOpacity}});
      graphic->SetColor(held_.back().now);
    }
}

// Restores the button's scale and colours. Values that other code has changed in the meantime stay.
void UIButtonScale::Release() {
  if (!std::exchange(finger_, {})) return;
  if (IsNeedScaleChange && node->scale == shrunk_) node->scale = initScale * upScale;
  for (const Held& each : held_) {
    if (!each.graphic) continue;
    const Color color = each.graphic->color;
    const float alpha = color.a == each.now.a ? each.before.a * upOpacity : color.a;
    const bool isOurs = color.WithAlpha(0) == each.now.WithAlpha(0);
    each.graphic->SetColor((isOurs ? each.before : color).WithAlpha(alpha));
  }
  held_.clear();
}

void UIButtonScale::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIButtonScale&>(other);
  downScale = from.downScale, upScale = from.upScale;
  downOpacity = from.downOpacity, upOpacity = from.upOpacity, downLight = from.downLight;
  IsPlaySound = from.IsPlaySound, ButtonType = from.ButtonType;
  IsChangeChild = from.IsChangeChild, IsNeedScaleChange = from.IsNeedScaleChange;
}

// --- Feedback for all buttons ---

// True if a node looks like a button. Pages and characters must not get smaller when they are pressed.
static bool HasFace(const Node& node) {
  if (node.Get<Skeleton>()) return false;
  const Rect place = node.WorldRect();
  if (place.width * place.height > kDesign.x * kDesign.y / 2) return false;
  return std::ranges::any_of(node.GetAllBelow<Graphic>(), [](const Graphic* graphic) {
    const auto* const image = dynamic_cast<const Image*>(graphic);
    return graphic->Alpha() > 0 && (!image || image->sprite);
  });
}

static bool IsCross(const Node& node) {
  const auto* const face = node.Get<Image>();
  if (!face || !face->sprite) return false;
  const auto words = WordsOf(face->sprite->name);
  return std::ranges::count(words, "close") + std::ranges::count(words, "exit") > 0;
}

static UIButtonScale& AddFeedback(Node& button) {
  // A pressed button gets only slightly darker. A dark button would look disabled.
  constexpr float kPressedLight = 0.75F;
  auto& feedback = *button.Add<UIButtonScale>();
  feedback.downOpacity = 1, feedback.downLight = kPressedLight;
  if (IsCross(button)) feedback.ButtonType = UIButtonScaleType::Close;
  return feedback;
}

void EnableButtonFeedback() {
  answerPress = [](Button& button, const PointerEvent& press) {
    if (!button.node->Get<UIButtonScale>() && HasFace(*button.node)) AddFeedback(*button.node).OnPointerDown(press);
  };
}

void KeepOwnSound(Node& button) {
  auto* const known = button.Get<UIButtonScale>();
  (known ? *known : AddFeedback(button)).IsPlaySound = false;
}

// --- Long presses ---

bool IsOn(const Node& pressed, const PointerEvent& event) {
  const Node* const over = event.over.Get();
  return !event.dragging || (over && (over == &pressed || over->IsBelow(&pressed)));
}

void UIButtonLongPress::OnPointerDown(const PointerEvent&) {
  isPointerDown = true;
  pointerDownTime = Time::Now();
  SendCommand<Publish<NotifyBtnPressDownEvent>>();
}

void UIButtonLongPress::OnFrame() {
  if (isPointerDown && Time::Now() - pointerDownTime >= longPressDuration) OnLongPress();
}

void UIButtonLongPress::OnPointerUp(const PointerEvent& event) {
  const double now = Time::Now();
  if (isPointerDown && now - pointerDownTime >= longPressDuration)
    OnLongPress();
  else if (isPointerDown && IsOn(*node, event) && now - lastClickTime >= clickInterval)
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
