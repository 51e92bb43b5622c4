#pragma once

#include "engine/element.h"

// The spring below the ball. While the button is pressed, it moves down and up until the shot.
class MarbleSpring : public Component {
 public:
  float compressionSpeed = 5, releaseSpeed = 10;  // change of its scale in a second
  float maxCompression = 0.3F;                    // the lowest scale of its height

  void StartCompression();
  void Shoot(std::function<void()> launched);  // calls `launched` at full height
  void Rest();

  void OnFrame() override;

 private:
  enum class Motion { None, Compressing, Releasing, Shooting };
  bool MoveTo(float height, float speed, float near);  // true: the height has been reached
  void SetHeight(float height);

  Element<Node> UIHalloweenBall{*this, "UIHalloweenBall"}, thbox{*this, "thbox"};  // not compressed with the spring
  Motion motion_ = Motion::None;
  std::function<void()> launched_;
};
