#pragma once

#include "engine/element.h"

// The spring below the ball. While the player holds the button, the spring moves down and up.
class MarbleSpring : public Component {
 public:
  float compressionSpeed = 5, releaseSpeed = 10;  // how fast the spring's height changes, in full heights per second
  float maxCompression = 0.3F;                    // height of the compressed spring, as a part of its full height

  void StartCompression();
  void Shoot(std::function<void()> launched);  // calls `launched` when the spring has its full height again
  void Reset();

  void OnFrame() override;

 private:
  enum class Motion { None, Compressing, Releasing, Shooting };
  // Moves the spring's height towards `height`. Returns true once the difference is at most `near`.
  bool MoveTo(float height, float speed, float near);
  void SetHeight(float height);

  // The ball and the box on top of the spring. They keep their shape while the spring is compressed.
  Element<Node> UIHalloweenBall{*this, "UIHalloweenBall"}, thbox{*this, "thbox"};
  Motion motion_ = Motion::None;
  std::function<void()> launched_;
};
