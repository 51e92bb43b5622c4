#pragma once

#include "engine/animator.h"

// Restores an animator's state each time it is shown, because an animator forgets it when it is hidden.
class ChangeAnimator : public Component {
 public:
  Ref<Animator> animator;  // null: the one on this node

  int INTState1() const { return _intState; }
  void INTState1(int state) { _intState = state; }  // takes effect when the node is shown again

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 private:
  int _intState = 0;
};

// Is notified when the animator on its node leaves a state.
struct AnimationCompleteHandler {
  virtual void OnAnimationComplete() = 0;

 protected:
  ~AnimationCompleteHandler() = default;
};

class AnimationStateCallback : public Component {
 public:
  std::string state;  // the state that is watched

  void OnLateFrame() override;
  void CopyFrom(const Component& other) override { state = static_cast<const AnimationStateCallback&>(other).state; }

 private:
  bool inState_ = false;
};
