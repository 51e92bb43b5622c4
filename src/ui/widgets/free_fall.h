#pragma once

#include "api/base_classes.h"

// Lets a node fall from one height to another. At the end, it sinks a little too far, and springs back.
class FreeFall : public AbstractMonoController {
 public:
  // Heights are in units, and `gravity` is in units per second squared. Below `endY`, a spring brakes the node, and
  // pushes it back. `bounce` is added to the spring's acceleration in each frame; 0: the node stops at `endY`.
  void StartSpin(float startY, float endY, float gravity, float bounce, float delayTime,
                 std::function<void()> fallEnd = {});

  void OnFrame() override;

 private:
  enum class Phase { Idle, Falling, Sinking, SpringingBack };
  float Step(float y, float seconds);  // returns the node's next height, after `seconds`
  void End();

  Phase _fallType = Phase::Idle;
  float _endY = 0, _gravity = 0, _bounceCount = 0, _bounce = 0, _velocity = 0, _delayTime = 0;
  std::function<void()> _fallEnd;
};
