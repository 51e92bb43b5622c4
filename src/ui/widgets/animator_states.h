#pragma once

#include "engine/animator.h"

// Sets an animator's state each time its node is shown, because an animator loses its state when it is hidden.
class ChangeAnimator : public Component {
 public:
  Ref<Animator> animator;  // if null, the animator on this node is used

  int INTState1() const { return _intState; }
  void INTState1(int state) { _intState = state; }  // takes effect when the node is shown again

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;

 private:
  int _intState = 0;
};

// Interface for components that are told when the animator on their node has left a state.
struct AnimationCompleteHandler {
  virtual void OnAnimationComplete() = 0;

 protected:
  ~AnimationCompleteHandler() = default;
};

class AnimationStateCallback : public Component {
 public:
  std::string state;  // name of the state whose end is reported

  void OnLateFrame() override;
  void CopyFrom(const Component& other) override { state = static_cast<const AnimationStateCallback&>(other).state; }

 private:
  bool inState_ = false;
};
