#include "engine/animator.h"

#include "engine/log.h"

void Animator::SetController(AssetRef<AnimatorController> controller) {
  clips = controller_ = std::move(controller);
  Reset();
}

void Animator::Set(std::string_view name, float value) {
  auto found = parameters_.find(name);
  if (found == parameters_.end()) found = parameters_.emplace(std::string(name), Parameter{}).first;
  found->second.changed |= found->second.value != value;
  found->second.value = value;
}

void Animator::SetFloat(std::string_view name, float value) {
  Set(name, value);
  // Without a controller, a changed parameter plays the state with its name. Floats don't, since they may change in
  // every frame.
  if (!controller_) parameters_.find(name)->second.changed = false;
}

void Animator::SetTrigger(std::string_view name) {
  Set(name, 1);
  parameters_.find(name)->second.trigger = true;
}

void Animator::ResetTrigger(std::string_view name) {
  if (auto found = parameters_.find(name); found != parameters_.end()) found->second = {};
}

float Animator::GetFloat(std::string_view name) const {
  const auto found = parameters_.find(name);
  return found == parameters_.end() ? 0 : found->second.value;
}

void Animator::Play(std::string_view state, float normalizedTime) {
  const AnimationClip* clip = clips ? clips->Find(state) : nullptr;
  if (clips && !clip) return LogWarning(node->name + " has no state " + std::string(state));
  state_ = Playback(clips, std::string(state), clip && clip->loop);
  state_.SetTime(normalizedTime * state_.Length());
}

void Animator::Reset() {
  parameters_.clear();
  state_ = {};
  node->sway = {};
  if (controller_ && !controller_->start.empty()) Play(controller_->start);
}

float Animator::StateLength() const { return state_.Length() / (speed == 0 ? 1 : std::abs(speed)); }
float Animator::NormalizedTime() const { return state_.Length() > 0 ? state_.Time() / state_.Length() : 1; }

// Plays the state that the changed parameters select, and resets the triggers that were used.
void Animator::Follow() {
  if (controller_)
    for (const AnimatorController::Rule& rule : controller_->rules) {
      if (InState(rule.state) || (!rule.from.empty() && !InState(rule.from))) continue;
      if (GetFloat(rule.parameter) != rule.value) continue;
      if (const auto used = parameters_.find(rule.parameter); used != parameters_.end() && used->second.trigger)
        used->second = {};
      return Play(rule.state);
    }
  for (auto& [name, parameter] : parameters_) {
    if (!std::exchange(parameter.changed, false) || controller_) continue;
    Play(parameter.trigger ? name : name + " " + std::to_string(int(parameter.value)));
    if (parameter.trigger) parameter = {};
  }
}

void Animator::CopyFrom(const Component& other) {
  AnimationPlayer::CopyFrom(other);
  SetController(static_cast<const Animator&>(other).controller_);
}

void Animator::OnAnimate() {
  Follow();
  if (state_.Empty() || !state_.Advance(*node, Step(), onEvent)) return;
  if (const auto call = onStateEnd) call(std::string(StateName()));
}
