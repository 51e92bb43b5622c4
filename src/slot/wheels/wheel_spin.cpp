#include "slot/wheels/wheel_spin.h"

#include <cmath>

#include "engine/random.h"
#include "engine/time.h"
#include "engine/tween.h"

static const std::string kIdle = "idle wheel";

float AngleOf(std::span<const int> sectors, int result) {
  std::vector<std::size_t> fits;
  for (std::size_t i = 0; i < sectors.size(); ++i)
    if (sectors[i] == result) fits.push_back(i);
  if (fits.empty()) return 0;
  return 360 * float(fits[std::size_t(Random::Int(0, int(fits.size())))]) / float(sectors.size());
}

void StandStill(Node& face) { Tweens::Kill(face, kIdle); }

void SpinWheelSlowly(Node& face) {
  constexpr float kRound = 90;  // seconds for one full turn
  StandStill(face);
  const Ref<Node> turned = &face;
  face.rotation.z = std::fmod(face.rotation.z, 360.F);
  TweenTo([turned] { return turned->rotation.z; }, [turned](float angle) { turned->rotation.z = angle; },
          face.rotation.z - 360, kRound)
      ->SetTarget(face)
      ->SetId(kIdle)
      ->SetEase(Ease::Linear)
      ->SetLoops(-1);
}

// Returns an easing function for a turn of this duration: a short push, and then slower and slower.
static std::function<float(float)> Pushed(float seconds) {
  // With a higher kSlowdown, the wheel would almost stand still before it stops.
  constexpr float kPushTime = 0.4F, kSlowdown = 2.2F;
  const float push = std::min(kPushTime / seconds, 0.5F);
  const float speed = kSlowdown / (1 + push * (kSlowdown / 2 - 1)), way = speed * push / 2;
  return [=](float part) {
    if (part < push) return way * part * part / (push * push);
    return 1 - (1 - way) * std::pow((1 - part) / (1 - push), kSlowdown);
  };
}

void Kick(Node& pointer, float from, float to) {
  constexpr float kMaxAngle = 30;  // degrees; a pointer that leans further to the side isn't kicked again
  constexpr float kFullSpeed = 640, kFallAcceleration = 800;  // degrees per second, and per second squared
  const float out = std::abs(pointer.rotation.z);
  if (out > kMaxAngle) return;
  const float speed = std::min(std::abs(to - from) / std::max(Time::Delta(), 0.001F) / kFullSpeed, 1.F);
  const float reach = std::lerp(40.F, 70.F, speed), seconds = std::lerp(0.4F, 0.08F, speed);
  Tweens::Kill(&pointer);
  Sequence(pointer)
      ->Append(RotateTo(pointer, {0, 0, to < from ? reach : -reach}, seconds * std::sqrt(1 - out / reach))
                   ->SetEase(Ease::OutQuad))
      ->Append(RotateTo(pointer, {}, std::sqrt(2 * reach / kFallAcceleration))->SetEase(Ease::OutQuad));
}

static void KickAsPegsPass(const WheelSpinSettings& how, float from, float to) {
  const auto passes = [&](float peg) { return std::floor((peg + from) / 360) != std::floor((peg + to) / 360); };
  if (how.pointer && std::ranges::any_of(how.pegs, passes)) Kick(*how.pointer, from, to);
}

static Tween* Turn(Node& face, float to, float seconds, const WheelSpinSettings& how) {
  const Ref<Node> turned = &face;
  return TweenTo([turned] { return turned->rotation.z; },
                 [turned, how](float angle) {
                   KickAsPegsPass(how, turned->rotation.z, angle);
                   turned->rotation.z = angle;
                 },
                 to, seconds)
      ->SetTarget(face);
}

Task<> SpinWheelTo(Node& face, float degrees, WheelSpinSettings how) {
  StandStill(face);
  const Ref<Node> turned = &face;
  // Removes the full turns of earlier spins. Otherwise they would count as part of this spin.
  face.rotation.z = std::fmod(face.rotation.z, 360.F);
  const float end = -(float(how.turns) * 360 + degrees);
  co_await Turn(face, end - how.overshootAngle, how.seconds, how)->SetEase(Pushed(how.seconds))->Finished();
  if (how.overshootAngle > 0) co_await Turn(*turned, end, how.back, how)->SetEase(Ease::InOutSine)->Finished();
}

Task<> SettleWheel(Node& face, float degrees, WheelSpinSettings how) {
  constexpr float kSpeed = 20;
  co_await Turn(face, face.rotation.z + degrees, degrees / kSpeed, how)->Finished();
}
