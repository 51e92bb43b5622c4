#pragma once
// Particles as elements of the interface, which are drawn in its order and cut off by its masks.

#include <array>
#include <vector>

#include "engine/effects.h"
#include "engine/ui.h"

class UIParticleAnimation;

class UIParticleComponent : public Graphic {
 public:
  Ref<ParticleSystem> m_ParticleSystem;  // if null, uses the particle system on the same node

  bool IsTrail() const { return m_IsTrail; }
  UIParticleComponent* TrailParticle() const { return m_TrailParticle.Get(); }
  MaterialRef MaterialForRendering();  // null if the node has no renderer
  AssetRef<Texture> MainTexture();     // returns null if the particles are plain white

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnBeforeDraw() override;
  void OnDisable() override { CheckTrail(); }

 protected:
  void MakeMesh(std::vector<MeshPoint>& triangles) override;

 private:
  MaterialRef SharedMaterial() const;
  void CheckTrail();
  void MakeTrail();

  Ref<Renderer> _renderer;
  Ref<UIParticleComponent> m_TrailParticle;  // component on another node that draws the particles' trails
  bool m_IsTrail = false;
};

// Stores the component that draws the trails of the particles on this node.
class UIParticleTrail : public Component {
 public:
  Ref<UIParticleComponent> m_TrailObject;
};

// A value that changes over time. Between two keys, it changes evenly. Times are in seconds.
struct Curve {
  struct Key {
    float time, value;
  };
  std::vector<Key> keys;
  explicit Curve(float value = 0) : keys{{0, value}} {}
  float Evaluate(float time) const;
  float End() const { return keys.empty() ? 0 : keys.back().time; }
};

// Animates the material of particles with curves, e.g. its colours.
class UIParticleAnimation : public Component {
 public:
  Curve curve_layer1color{1}, curve_layer1_x, curve_layer1_y, curve_layer2color{1}, curve_layer2_x, curve_layer2_y,
      curve_mask_x, curve_mask_y, curve_mask2_x, curve_mask2_y, curve_noise_x, curve_noise_y, curve_noise_strength,
      curve_dissolve_x, curve_dissolve_y, curve_dissolve_strength;
  bool Loop = true;
  bool IsTimeline = false;  // true: other code sets `numtime`, instead of the clock
  float numtime = 0;        // current position on the curves, in seconds

  const MaterialRef& BlockMaterial() const { return blockMat; }
  void ResetTimeLine() { numtime = 0; }

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnFrame() override;

 private:
  float MaxTime() const;
  void UpdateMaterialProperties();

  MaterialRef blockMat;
  Color layer1Color, layer2Color;  // colours of the original material
  int frameCount = 0;
};

// Copies this component's values to the material of the particles on the same node.
class UIParticleDissolveBinder : public Component {
 public:
  float Clip = 0, ClipMultiplier = 1;
  float EdgeWidth = -1, Smoothness = -1;  // below 0: the material's own value is used
  float GlobalClip = 0;
  bool UseGlobalClip = false;
  void CopyFrom(const Component& other) override;
  void OnEnable() override { Apply(); }
  void OnLateFrame() override { Apply(); }

 private:
  void Apply();
};
