#pragma once

#include "engine/effects.h"

// For particles in a scrolled list: plays them only while their node is visible.
class EffectVisibilityController : public Component {
 public:
  Ref<Node> selfRect;  // the node that must be visible; if null, this component's own node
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

// Plays one particle system whenever another one plays.
class ParticleSync : public Component {
 public:
  // `myParticleSystem` plays whenever `referenceParticleSystem` does. If `myParticleSystem` is null, the particle
  // system on this node plays instead.
  Ref<ParticleSystem> referenceParticleSystem, myParticleSystem;

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;
};
