#include "themes/theme10013/step_lights.h"

#include "engine/tween.h"

namespace Theme10013 {

void UICollect_10013::Light(int step) {
  Node& light = Lit(step);
  light.SetActive(true);
  light.scale = {1, 1, 1};
  PunchScale(light, {0.5F, 0.5F, 0}, 0.4F, 2);
}

void UICollect_10013::LightAll() {
  for (const Element<Node>& light : lights) light->SetActive(true);
}

void UICollect_10013::AnimateLast(int steps) {
  constexpr int kNeededSteps = 5, kBeatCount = 3;
  constexpr float kBeatTime = 0.5F;
  if (steps < kNeededSteps) return;
  Node& last = Lit(steps - 1);
  Sequence(last)
      ->Append(ScaleTo(last, 1.7F, kBeatTime / 2))
      ->Append(ScaleTo(last, 1, kBeatTime / 2))
      ->SetLoops(kBeatCount);
}

void UICollect_10013::Reset() {
  for (const Element<Node>& light : lights) {
    light->SetActive(false);
    light->scale = {1, 1, 1};
  }
}

}  // namespace Theme10013
