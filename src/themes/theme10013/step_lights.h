#pragma once
// A row of lights above the reels. In this machine, winning symbols break, others fall into their places, and these can
// win again. Each win of a spin is a step, which switches on one light. A spin with five steps wins free games.

#include "engine/element.h"

namespace Theme10013 {

class UICollect_10013 : public Component {
 public:
  static constexpr int kLightCount = 9;

  // `step`: number of wins that the spin has had before this one; all steps beyond the last light share it
  void Light(int step);
  void LightAll();              // switches all lights on while the wheel turns
  void AnimateLast(int steps);  // `steps`: number of wins of the spin; from five on, animates the last one's light
  void Reset();

 private:
  Elements<Node> lights{*this, "Light{}", kLightCount};
  Node& Lit(int step) { return *lights[std::min(step, kLightCount - 1)]; }
};

}  // namespace Theme10013
