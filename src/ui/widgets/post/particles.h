#pragma once

#include "engine/effects.h"

// Plays the particles below a node only while the node is visible in a list.
class EffectVisibilityController : public Component {
 public:
  Ref<Node> selfRect;  // the node that must be visible; null: this one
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

// Plays particles at the same time as another particle system.
class ParticleSync : public Component {
 public:
  Ref<ParticleSystem> referenceParticleSystem, myParticleSystem;  // myParticleSystem: null: the one on this node

  void OnWake() override;
  void OnEnable() override;
  void CopyFrom(const Component& other) override;
};
