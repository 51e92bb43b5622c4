#include "engine/tween.h"

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// The In curve of the family Bounce. Its Out and InOut curves are made from this one, as in all families.
float Bounce(float t) {
  t = 1 - t;
  constexpr float kStrength = 7.5625f, kPart = 2.75f;
  float middle = 0, height = 0;
  if (t >= 2.5f / kPart)
    middle = 2.625f, height = 0.984375f;
  else if (t >= 2 / kPart)
    middle = 2.25f, height = 0.9375f;
  else if (t >= 1 / kPart)
    middle = 1.5f, height = 0.75f;
  t -= middle / kPart;
  return 1 - (kStrength * t * t + height);
}

// `amplitude`: height of the swing, at least 1; `period`: length of a swing, as a fraction of the tween's duration.
float Elastic(float t, float amplitude, float period) {
  if (t <= 0 || t >= 1) return t;
  const float shift = amplitude <= 1 ? period / 4 : period / (2 * kPi) * std::asin(1 / amplitude);
  return -std::max(amplitude, 1.f) * std::exp2(10 * (t - 1)) * std::sin((t - 1 - shift) * 2 * kPi / period);
}

// Families of curves, in the order of the enum Ease.
enum Family { kSine, kQuad, kCubic, kQuart, kQuint, kExpo, kCirc, kElastic, kBack, kBounce };

float In(Family family, float t, float overshoot, float period) {
  switch (family) {
    case kSine:
      return 1 - std::cos(t * kPi / 2);
    case kQuad:
      return t * t;
    case kCubic:
      return t * t * t;
    case kQuart:
      return t * t * t * t;
    case kQuint:
      return t * t * t * t * t;
    case kExpo:
      return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case kCirc:
      return 1 - std::sqrt(std::max(0.f, 1 - t * t));
    case kElastic:
      return Elastic(t, overshoot, period);
    case kBack:
      return t * t * ((overshoot + 1) * t - overshoot);
    case kBounce:
      return Bounce(t);
  }
  return t;
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
  if (ease == Ease::Linear) return t;
  if (t == 0 || t == 1) return t;
  const int number = int(ease) - 1;
  const auto family = Family(number / 3);
  switch (number % 3) {
    case 0:
      return In(family, t, overshoot, 0.3f);
    case 1:
      return 1 - In(family, 1 - t, overshoot, 0.3f);
    default: {
      if (ease == Ease::InOutBack) overshoot *= 1.525f;
      return t < 0.5f ? In(family, 2 * t, overshoot, 0.45f) / 2 : 1 - In(family, 2 - 2 * t, overshoot, 0.45f) / 2;
    }
  }
}
