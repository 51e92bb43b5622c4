#include "ui/widgets/animator_states.h"

#include "engine/frame.h"
#include "engine/twin.h"

void ChangeAnimator::OnWake() {
  if (!animator) animator = node->Get<Animator>();
}

void ChangeAnimator::OnEnable() {
  if (animator) animator->SetInteger("IntState", _intState);
}

void ChangeAnimator::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ChangeAnimator&>(other);
  animator = TwinOf(from.animator, from, *this), _intState = from._intState;
}

void AnimationStateCallback::OnLateFrame() {
  const Animator* const animator = node->Get<Animator>();
  const bool now = animator && animator->InState(state);
  if (!std::exchange(inState_, now) || now) return;
  for (Component* component : std::vector(node->Components().begin(), node->Components().end()))
    if (auto* const handler = dynamic_cast<AnimationCompleteHandler*>(component))
      Guarded("end of a state", [&] { handler->OnAnimationComplete(); });
}
