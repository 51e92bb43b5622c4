#include "slot/wheels/wheel_overlay.h"
#include "ui/panels/panel_transitions.h"

#include "engine/tween.h"
#include "slot/machine/machine_view.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

Task<> WheelOverlay::ComeIn(AssetRef<Sprite> wheel, const std::string& words) {
  constexpr float kSmallScale = 0.45F;
  Put(std::move(wheel));
  face->node->rotation = {};
  shine->SetActive(false);
  button->Show(false);
  title->SetText(words);
  FadeIn(*node);
  root->scale = {kSmallScale, kSmallScale, 1};
  ScaleTo(*root, 1, kEntryTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kEntryTime);
}

Task<> WheelOverlay::Pressed(float byItself) {
  if (pauseTime > 0) co_await WaitTimeAsync(pauseTime);
  button->Show(true);
  co_await AwaitTap({button.Get()}, {}, byItself);
  button->Show(false);
}

Task<> WheelOverlay::SpinWheelTo(float degrees, float beyond) {
  SlotSound& sound = SlotSound::Instance();
  shine->SetActive(false);
  sound.PlaySound(sounds + spins);
  const WheelSpinSettings how{.seconds = spinsFor, .turns = 7, .pointer = pointer.Get(), .pegs = pegs};
  co_await ::SpinWheelTo(*face->node, degrees + beyond, how);
  sound.StopSound(sounds + spins);
  sound.PlaySound(sounds + stops);
  if (beyond > 0) co_await SettleWheel(*face->node, beyond, how);
  shine->SetActive(true);
  co_await WaitTimeAsync(shines);
  MachineState::ResetSkip();  // forgets earlier presses of STOP, which would skip the next animations
}

void WheelOverlay::Say(const std::string& words) {
  title->SetText(words);
  PunchScale(*title->node, {0.2F, 0.2F, 0}, 0.4F, 1);
}

Task<> WheelOverlay::Leave() {
  constexpr float kSmallScale = 0.45F;
  ScaleTo(*root, kSmallScale, goes);
  co_await WaitTimeAsync(goes);
  FadeOut(*node);
}
