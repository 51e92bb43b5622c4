#include "slot/wheels/wheel_room.h"

#include "engine/tween.h"
#include "slot/machine/machine_view.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

Task<> WheelRoom::ComeIn(AssetRef<Sprite> wheel, const std::string& words) {
  constexpr float kSmall = 0.45F;
  Put(std::move(wheel));
  face->node->rotation = {};
  shine->SetActive(false);
  button->Show(false);
  title->SetText(words);
  node->SetActive(true);
  root->scale = {kSmall, kSmall, 1};
  ScaleTo(*root, 1, kComes)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kComes);
}

Task<> WheelRoom::Pressed(float byItself) {
  if (rests > 0) co_await WaitTimeAsync(rests);
  button->Show(true);
  co_await Tapped({button.Get()}, {}, byItself);
  button->Show(false);
}

Task<> WheelRoom::TurnTo(float degrees, float beyond) {
  SlotSound& sound = SlotSound::Instance();
  shine->SetActive(false);
  sound.PlaySound(sounds + spins);
  const Turning how{.seconds = spinsFor, .turns = 7, .pointer = pointer.Get(), .pegs = pegs};
  co_await ::TurnTo(*face->node, degrees + beyond, how);
  sound.StopSound(sounds + spins);
  sound.PlaySound(sounds + stops);
  if (beyond > 0) co_await CreepBack(*face->node, beyond, how);
  shine->SetActive(true);
  co_await WaitTimeAsync(shines);
  MachineState::TakeTime();  // an earlier press of STOP doesn't count for what follows
}

void WheelRoom::Say(const std::string& words) {
  title->SetText(words);
  PunchScale(*title->node, {0.2F, 0.2F, 0}, 0.4F, 1);
}

Task<> WheelRoom::Leave() {
  constexpr float kSmall = 0.45F;
  ScaleTo(*root, kSmall, goes);
  co_await WaitTimeAsync(goes);
  node->SetActive(false);
}
