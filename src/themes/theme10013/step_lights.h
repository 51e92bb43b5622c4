#pragma once
// A row of lights above the reels, one for each step in which a spin has won. A spin that reaches the fifth light wins
// free games.

#include "engine/element.h"

namespace Theme10013 {

class UICollect_10013 : public Component {
 public:
  static constexpr int kLightCount = 9;

  void Light(int step);         // `step`: index of the winning step in its spin; steps beyond the last light share it
  void LightAll();              // switches all lights on while the wheel turns
  void AnimateLast(int steps);  // animates the last light, if this number of winning steps has won free games
  void Reset();

 private:
  Elements<Node> lights{*this, "Light{}", kLightCount};
  Node& Lit(int step) { return *lights[std::min(step, kLightCount - 1)]; }
};

}  // namespace Theme10013
