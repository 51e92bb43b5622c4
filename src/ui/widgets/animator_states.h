#pragma once

#include "engine/animator.h"

// An animator forgets its state when it is hidden; this brings it back each time it is shown.
class ChangeAnimator : public Component {
 public:
  Ref<Animator> animator;  // without one: that on its node

  int INTState1() const { return _intState; }
  void INTState1(int state) { _intState = state; }  // from the next time on

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 private:
  int _intState = 0;
};

// Hears that an animator on its node has left a state.
struct AnimationCompleteHandler {
  virtual void OnAnimationComplete() = 0;

 protected:
  ~AnimationCompleteHandler() = default;
};

class AnimationStateCallback : public Component {
 public:
  std::string state;  // which is watched

  void OnLateFrame() override;
  void CopyFrom(const Component& other) override { state = static_cast<const AnimationStateCallback&>(other).state; }

 private:
  bool inState_ = false;
};
