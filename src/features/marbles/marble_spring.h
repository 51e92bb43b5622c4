#pragma once

#include "engine/element.h"

// The spring under the ball. Pressed, it goes up and down until the shot is ordered.
class MarbleSpring : public Component {
 public:
  float compressionSpeed = 5, releaseSpeed = 10;  // of its scale, a second
  float maxCompression = 0.3F;                    // what is left of its height

  void StartCompression();
  void Shoot(std::function<void()> launched);  // once it has its whole height
  void Rest();

  void OnFrame() override;

 private:
  enum class Motion { None, Compressing, Releasing, Shooting };
  bool MoveTo(float height, float speed, float near);  // true: it is there
  void SetHeight(float height);

  Element<Node> UIHalloweenBall{*this, "UIHalloweenBall"}, thbox{*this, "thbox"};  // they keep their shapes
  Motion motion_ = Motion::None;
  std::function<void()> launched_;
};
