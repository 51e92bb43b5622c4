#pragma once
// A row of lights above the reels. Each win within a spin switches on one light.

#include "engine/element.h"

namespace Theme10013 {

class UICollect_10013 : public Component {
 public:
  static constexpr int kLightCount = 9;

  // `step`: number of earlier wins in this spin
  void Light(int step);
  void LightAll();              // switches all lights on while the wheel turns
  void AnimateLast(int steps);  // highlights the last light after five or more wins, which win free spins
  void Reset();

 private:
  Elements<Node> lights{*this, "Light{}", kLightCount};
  Node& Lit(int step) { return *lights[std::min(step, kLightCount - 1)]; }
};

}  // namespace Theme10013
