#include "themes/theme10025/wheel.h"

#include "engine/random.h"
#include "engine/time.h"
#include "slot/machine/machine_view.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10025/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10025 {

void LanternWheel::OnFrame() {
  constexpr float kIdleSpeed = 4;  // degrees a second
  if (isIdle_) face->rotation.z = std::fmod(face->rotation.z - kIdleSpeed * Time::Delta(), 360.F);
}

void LanternWheel::ShowMultiplier(int number) {
  multiplier->SetText("X" + std::to_string(std::max(number, 1)));
  if (number > 1) PunchScale(*multiplier->node, {0.4F, 0.4F, 0}, 0.4F, 1);
}

void LanternWheel::Shake() { ShakePosition(*node, 1, {14, 14, 0}, 20); }

// Lets the multiplier fly from the wheel's centre to the prizes. A multiplier of 1 only fades.
Task<> LanternWheel::PutMultiplier(Turn turn) {
  constexpr float kFadeTime = 0.4F, kFlightTime = 0.3F, kShowTime = 1;
  if (turn.times < 2) {
    co_await FadeTo(*multiplier, 0, kFadeTime)->Finished();
    multiplier->SetText("");
    multiplier->SetAlpha(1);
    co_await WaitTimeAsync(kShowTime);
  } else {
    const bool isAny = !turn.multiplied.empty();
    if (isAny) Theme10025::Play("spin_fly");
    for (int i = 0; i < times.Count(); ++i)
      if (std::ranges::count(turn.multiplied, kPrizes[i]) != 0)
        FlyCopy(*multiplier->node, multiplier->node->Position(), *times[i]->node, {}, kFlightTime);
    multiplier->SetText("");
    co_await WaitTimeAsync(kFlightTime);
    if (isAny) Theme10025::Play("wheel_hit");
    for (int i = 0; i < times.Count(); ++i)
      if (std::ranges::count(turn.multiplied, kPrizes[i]) != 0) times[i]->SetText("X" + std::to_string(turn.times));
    co_await WaitTimeAsync(kShowTime - kFlightTime);
  }
}

Task<> LanternWheel::Play(Turn turn) {
  constexpr float kOpenTime = 1.5F, kReadyTime = 1.35F, kTurnTime = 5.9F, kShowTime = 1;
  // The angles are in degrees, the speed in degrees per second.
  constexpr float kSectorAngle = 360 / float(std::size(kPrizes)), kRestAngle = 4, kSettleSpeed = 20;
  SlotSound& sound = SlotSound::Instance();
  isIdle_ = false;
  Theme10025::Play("wheel_transition");
  sound.DealMusic_EnterBonusGame("th10025_wheelgame_bgm");
  PunchScale(*node, {0.15F, 0.15F, 0}, kOpenTime, 2);
  co_await WaitTimeAsync(kOpenTime);
  co_await PutMultiplier(turn);
  Theme10025::Play("hit_spin");
  co_await WaitTimeAsync(kReadyTime);

  hub->SetActive(false);
  buttonSpin->Show(true);
  isIdle_ = true;
  co_await AwaitTap({buttonSpin.Get()}, "th10025_spin_click");
  isIdle_ = false;
  buttonSpin->Show(false);
  hub->SetActive(true);
  Theme10025::Play("wheel_spin");
  const auto sector = std::ranges::find(kPrizes, turn.prize) - std::begin(kPrizes);
  const float angle = sector < std::ssize(kPrizes) ? float(sector) * kSectorAngle - kRestAngle : -kRestAngle;
  const auto beyond = float(Random::Int(6, 21));
  co_await SpinWheelTo(*face, angle,
                       {.seconds = kTurnTime, .overshootAngle = beyond, .back = beyond / kSettleSpeed, .turns = 7});
  shine->SetActive(true);
  sound.StopAllLoopMusic();
  sound.StopSound("th10025_wheel_spin");
  Theme10025::Play("wheel_stop");
  co_await WaitTimeAsync(kShowTime);
}

void LanternWheel::Rest() {
  HideShine();
  for (int i = 0; i < times.Count(); ++i)
    times[i]->SetText(std::ranges::count(kMultipliedPrizes, kPrizes[i]) != 0 ? "X1" : "");
  isIdle_ = true;
}

}  // namespace Theme10025
