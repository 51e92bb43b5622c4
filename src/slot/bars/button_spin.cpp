#include "slot/bars/button_spin.h"

#include "api/auto_spin.h"
#include "api/util.h"
#include "engine/time.h"
#include "slot/events/bars.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

namespace {

constexpr const char* kHoldSound = "common_spinauto";
constexpr float kFadeTime = 0.4F;

struct HoldStep {
  std::int64_t after;  // milliseconds for which the button is held before `run` is called
  void (*run)(ButtonSpin& button);
};
constexpr HoldStep kHoldSteps[] = {
    {300, [](ButtonSpin&) { SlotSound::Instance().PlaySound(kHoldSound); }},
    {500, [](ButtonSpin& button) { button.SendCommand<SetButtonSpinFirstEffectCommand>(true); }},
    {1200, [](ButtonSpin& button) { button.SendCommand<SetButtonSpinSecondEffectCommand>(true); }},
    {1500, [](ButtonSpin& button) { button.SendCommand<OnNotifyBottomHoldCommand>(); }},
};

}  // namespace

void ButtonSpin::OnPointerDown(const PointerEvent&) {
  if (const auto* const button = node->Get<Button>(); button && !button->Usable()) return;
  isDown_ = true;
  isTimed_ = bAllowLongPress_;
  pressTime_ = Time::WallMillis();
  nextStep_ = 0;
  SlotSound::Instance().PlaySound("spin_click");
}

void ButtonSpin::OnFrame() {
  while (isTimed_ && Time::WallMillis() - pressTime_ >= kHoldSteps[nextStep_].after) {
    const HoldStep& step = kHoldSteps[nextStep_++];
    isMenuOpen_ = nextStep_ == std::size(kHoldSteps);
    if (isMenuOpen_) isTimed_ = false;
    step.run(*this);
  }
}

void ButtonSpin::OnPointerUp(const PointerEvent&) {
  if (!std::exchange(isDown_, false)) return;
  isTimed_ = false;
  const bool hadMenu = std::exchange(isMenuOpen_, false);
  SlotSound::Instance().StopSound(kHoldSound);
  HideEffects();
  if (!hadMenu) SendCommand<OnNotifyBottomSpinClickCommand>(true, true);
}

void ButtonSpin::OnEnable() {
  KeepOwnSound(*node);
  isDown_ = isTimed_ = isMenuOpen_ = false;
  HideEffects();
}

void ButtonSpin::HideEffects() {
  SendCommand<SetButtonSpinFirstEffectCommand>(false);
  SendCommand<SetButtonSpinSecondEffectCommand>(false);
}

// --- The menu ---

void BottomTimes::OnInit() {
  spSelect->SetActive(false);
  AbstractMonoController::OnInit();
  for (int i = 0; i < buttons.Count(); ++i) {
    if (kTimes[i] > 0) buttons[i]->SetCaption(std::to_string(kTimes[i]));
    buttons[i]->Click([this, i] { Choose(i); });
  }
  group->alpha = 0;
  group->blocksRays = false;
}

void BottomTimes::OnListenEvent() {
  Listen<OnNotifyBottomHoldEvent>([this](const OnNotifyBottomHoldEvent&) { Open(); });
}

// Opens the menu. The finger that opened the menu is still down, so touches don't choose anything at first.
void BottomTimes::Open() {
  constexpr float kUntilChoice = 0.6F;
  if (std::exchange(isOpen_, true)) return;
  isHeld_ = true;
  spSelect->SetActive(false);
  group->alpha = 0;
  group->blocksRays = true;
  DelayManager::WaitTime(kUntilChoice, [self = Ref(this)] {
    if (self) self->canClose_ = true;
  });
  FadeTo(*group, 1, kFadeTime);
  GetSystem<IUtilSystem>()->ChangeTextState(*InfoBg, true);
}

void BottomTimes::HideAnim() {
  constexpr float kTextDelay = 0.2F;
  if (!std::exchange(canClose_, false)) return;
  isOpen_ = false;
  group->blocksRays = false;
  FadeTo(*group, 0, kFadeTime);
  GetSystem<IUtilSystem>()->ChangeTextState(*InfoBg, false, kTextDelay);
}

void BottomTimes::OnFrame() {
  const auto touches = Input::Touches();
  if (touches.empty() || touches.front().phase != TouchPhase::Ended) return;
  if (std::exchange(isHeld_, false) || !canClose_) return;
  if (!InfoBg->LocalRect().Contains(Input::ScreenToLocal(*InfoBg, touches.front().position))) HideAnim();
}

void BottomTimes::Choose(int index) {
  if (!canClose_) return;
  spSelect->SetActive(true);
  spSelect->SetLocalPosition(buttons[index]->node->LocalPosition());
  HideAnim();
  GetSystem<IAutoSpinSystem>()->AutoSpinTotalTimes(kTimes[index]);
  SendCommand<OnNotifyBottomAutoSpinCommand>();
}
