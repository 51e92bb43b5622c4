#pragma once

#include "engine/effects.h"

// The particles below it play only while its place in a list is in view.
class EffectVisibilityController : public Component {
 public:
  Ref<Node> selfRect;  // what has to be seen; without one: its own node
  float checkInterval = 0.2f;

  void StartCheck(Node* viewport);

  void OnWake() override;
  void OnStart() override;
  void CopyFrom(const Component& other) override;

 private:
  Task<> Check(Ref<Node> viewport);
  RoutineId check_;
  std::vector<Ref<ParticleSystem>> effects;
};

// Plays in step with other particles.
class ParticleSync : public Component {
 public:
  Ref<ParticleSystem> referenceParticleSystem, myParticleSystem;  // without the second: that on its node

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;
};
