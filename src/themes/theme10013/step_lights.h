#pragma once
// A row of lights above the reels: one for each step in which a spin has won. From the fifth on they bring free games.

#include "engine/element.h"

namespace Theme10013 {

class UICollect_10013 : public Component {
 public:
  static constexpr int kLights = 9;

  void Light(int step);  // the last one for all beyond it
  void Wait();           // all of them, while the wheel turns
  void End(int steps);   // a spin has won in so many: the last of them celebrates when that brought something
  void Reset();

 private:
  Elements<Node> lights{*this, "Light{}", kLights};
  Node& Lit(int step) { return *lights[std::min(step, kLights - 1)]; }
};

}  // namespace Theme10013
