#pragma once

#include "api/base_classes.h"

// Lets a node fall from one height to another. At the end, it sinks a little too far, and springs back.
class FreeFall : public AbstractMonoController {
 public:
  // Heights in units, `gravity` in units per second squared. `bounce`: how strongly the node springs back.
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
