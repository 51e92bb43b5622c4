#pragma once
// Animation states that follow parameters, for dialogs, buttons and effects.

#include <map>

#include "engine/animation.h"

// States and the rules between them. Each state has the name of its clip.
struct AnimatorController : ClipSet {
  struct Rule {
    std::string parameter;
    float value;  // value of the parameter at which the rule applies; 1 or 0 for a switch, 1 for a trigger
    std::string state;
    std::string from;  // name of the state in which the rule applies; empty: any state
  };
  std::vector<Rule> rules;  // if several rules apply, the first one is used
  std::string start;
};

// Plays the animation that fits the parameters. Without a controller, SetInteger("Level", 2) plays "Level 2", and
// SetTrigger("Open") plays "Open".
class Animator : public AnimationPlayer {
 public:
  std::function<void(const std::string& state)> onStateEnd;  // called each time a state's animation ends

  void SetController(AssetRef<AnimatorController> controller);

  void SetInteger(std::string_view name, int value) { Set(name, float(value)); }
  void SetFloat(std::string_view name, float value);
  void SetBool(std::string_view name, bool value) { Set(name, value ? 1.f : 0.f); }
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name);
  int GetInteger(std::string_view name) const { return int(GetFloat(name)); }
  float GetFloat(std::string_view name) const;
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }

  void Play(std::string_view state, float normalizedTime = 0);
  void Reset();  // returns to the start state, and clears all parameters

  const std::string& StateName() const { return state_.Name(); }
  bool InState(std::string_view state) const { return state_.Name() == state; }
  float StateLength() const;     // in seconds, at the current speed
  float NormalizedTime() const;  // 1: the state has played once, 1.5: one and a half times

  void CopyFrom(const Component& other) override;
  void OnAnimate() override;
  void OnDisable() override { Reset(); }

 private:
  struct Parameter {
    float value = 0;
    bool trigger = false, changed = false;
  };
  void Set(std::string_view name, float value);
  void Follow();

  AssetRef<AnimatorController> controller_;
  std::map<std::string, Parameter, std::less<>> parameters_;
  Playback state_;
};
