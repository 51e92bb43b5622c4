#include "framework/widgets/ui_particles.h"

#include <algorithm>
#include <cmath>

#include "engine/time.h"
#include "engine/twin.h"

void UIParticleComponent::CopyFrom(const Component& other) {
  Graphic::CopyFrom(other);
  m_ParticleSystem = TwinOf(static_cast<const UIParticleComponent&>(other).m_ParticleSystem, other, *this);
}

void UIParticleComponent::OnEnable() {
  rayTarget = false;
  if (!m_ParticleSystem) m_ParticleSystem = node->Get<ParticleSystem>();
  if (m_ParticleSystem && !_renderer) _renderer = m_ParticleSystem->node->Get<Renderer>();
  CheckTrail();
}

void UIParticleComponent::OnBeforeDraw() {
  CheckTrail();
  MarkChanged();
}

void UIParticleComponent::CheckTrail() {
  const bool hasTrails = Running() && !m_IsTrail && m_ParticleSystem && m_ParticleSystem->trails;
  if (hasTrails && !m_TrailParticle) MakeTrail();
  if (m_TrailParticle) m_TrailParticle->SetEnabled(hasTrails);
}

// Makes a node that draws the particles' trails over the particles. Both get a common parent, so that they move
// together.
void UIParticleComponent::MakeTrail() {
  auto* const remembers = node->GetOrAdd<UIParticleTrail>();
  m_TrailParticle = remembers->m_TrailObject;
  if (m_TrailParticle) return;
  const int place = node->SiblingIndex();
  Node* const group = Node::Create(node->name, node->Parent());
  group->SetSiblingIndex(place);
  node->SetParent(group);
  Node* const trail = Node::Create("[UIParticle] Trail", group);
  trail->scale = node->scale;
  trail->SetActive(false);
  auto* const added = trail->Add<UIParticleComponent>();
  added->m_IsTrail = true;
  added->_renderer = _renderer;
  added->m_ParticleSystem = m_ParticleSystem;
  trail->SetActive(true);
  remembers->m_TrailObject = m_TrailParticle = added;
}

MaterialRef UIParticleComponent::SharedMaterial() const {
  if (!_renderer) return nullptr;
  return m_IsTrail ? _renderer->trailMaterial : _renderer->material;
}

MaterialRef UIParticleComponent::MaterialForRendering() {
  if (!_renderer) return nullptr;
  const auto* const animation = _renderer->node->Get<UIParticleAnimation>();
  const bool drawsTrails = m_IsTrail && m_ParticleSystem && m_ParticleSystem->trails;
  return animation && !drawsTrails ? animation->BlockMaterial() : SharedMaterial();
}

AssetRef<Texture> UIParticleComponent::MainTexture() {
  const MaterialRef material = SharedMaterial();
  return material ? material->GetTexture("_MainTex") : nullptr;
}

// Adds a wedge that goes from the particle to the place where the particle was a moment ago.
static void AddTrail(const ParticleSystem::Spark& spark, std::vector<MeshPoint>& triangles) {
  const Vec2 way = spark.at - spark.trail;
  const float length = std::hypot(way.x, way.y);
  if (length <= 0) return;
  const Vec2 side = Vec2{-way.y, way.x} * (spark.size.x / 2 / length);
  const Vec2 left = spark.at + side, right = spark.at - side;
  triangles.push_back({.position = {left.x, left.y, 0}, .color = spark.color, .uv = {0, 1}});
  triangles.push_back({.position = {right.x, right.y, 0}, .color = spark.color, .uv = {1, 1}});
  triangles.push_back(
      {.position = {spark.trail.x, spark.trail.y, 0}, .color = spark.color.WithAlpha(0), .uv = {0.5F, 0}});
}

void UIParticleComponent::MakeMesh(std::vector<MeshPoint>& triangles) {
  static std::vector<ParticleSystem::Spark> sparks;
  sparks.clear();
  if (m_ParticleSystem) m_ParticleSystem->Sparks(sparks);
  if (m_IsTrail) {
    for (const ParticleSystem::Spark& spark : sparks) AddTrail(spark, triangles);
    return;
  }
  for (const ParticleSystem::Spark& spark : sparks)
    for (const Vec2 corner : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 1}, {1, 0}, {0, 0}}) {
      const Vec2 at = spark.at + (corner - Vec2{0.5F, 0.5F}) * spark.size;
      triangles.push_back({.position = {at.x, at.y, 0}, .color = spark.color, .uv = corner});
    }
}

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->value;
  if (next == keys.end()) return keys.back().value;
  const Key& before = *std::prev(next);
  return before.value + (next->value - before.value) * (time - before.time) / (next->time - before.time);
}

void UIParticleAnimation::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIParticleAnimation&>(other);
  curve_layer1color = from.curve_layer1color, curve_layer2color = from.curve_layer2color;
  curve_layer1_x = from.curve_layer1_x, curve_layer1_y = from.curve_layer1_y;
  curve_layer2_x = from.curve_layer2_x, curve_layer2_y = from.curve_layer2_y;
  curve_mask_x = from.curve_mask_x, curve_mask_y = from.curve_mask_y;
  curve_mask2_x = from.curve_mask2_x, curve_mask2_y = from.curve_mask2_y;
  curve_noise_x = from.curve_noise_x, curve_noise_y = from.curve_noise_y;
  curve_noise_strength = from.curve_noise_strength;
  curve_dissolve_x = from.curve_dissolve_x, curve_dissolve_y = from.curve_dissolve_y;
  curve_dissolve_strength = from.curve_dissolve_strength;
  Loop = from.Loop, IsTimeline = from.IsTimeline;
}

// Returns the time at which the last of these curves ends.
float UIParticleAnimation::MaxTime() const {
  float last = 0;
  for (const Curve* const curve :
       {&curve_layer1color, &curve_layer1_x, &curve_layer1_y, &curve_layer2_x, &curve_layer2_y, &curve_mask_x,
        &curve_mask_y, &curve_mask2_x, &curve_mask2_y, &curve_noise_x, &curve_noise_y, &curve_noise_strength,
        &curve_dissolve_x, &curve_dissolve_y, &curve_dissolve_strength})
    last = std::max(last, curve->End());
  return last;
}

void UIParticleAnimation::OnEnable() {
  const auto* const renderer = node->Get<Renderer>();
  if (renderer && renderer->material) {
    blockMat = renderer->material->Copy();
    blockMat->name += " (temp)";
    layer1Color = blockMat->GetColor("_Layer1_Color");
    layer2Color = blockMat->GetColor("_Layer2_Color");
  }
  if (auto* const particles = node->Get<UIParticleComponent>()) particles->SetEnabled(true);
  numtime = 0;
}

void UIParticleAnimation::OnFrame() {
  if (++frameCount % 2 != 0) return;
  if (numtime >= MaxTime()) {
    if (Loop) numtime = 0;
    return;
  }
  UpdateMaterialProperties();
  if (!IsTimeline) numtime += 2 * Time::Delta();
}

void UIParticleAnimation::UpdateMaterialProperties() {
  if (!blockMat) return;
  const auto at = [this](const Curve& curve) { return curve.Evaluate(numtime); };
  const auto shade = [&](const char* property, Color base, float by) {
    if (blockMat->Has(property)) blockMat->Set(property, Color{base.r * by, base.g * by, base.b * by, base.a * by});
  };
  shade("_Layer1_Color", layer1Color, at(curve_layer1color));
  shade("_Layer2_Color", layer2Color, at(curve_layer2color));
  blockMat->SetOffset("_Layer1Tex", {at(curve_layer1_x), at(curve_layer1_y)});
  blockMat->SetOffset("_Layer2Tex", {at(curve_layer2_x), at(curve_layer2_y)});
  blockMat->SetOffset("_MaskTex", {at(curve_mask_x), at(curve_mask_y)});
  blockMat->SetOffset("_MaskTex_L2", {at(curve_mask2_x), at(curve_mask2_y)});
  blockMat->SetOffset("_DistortTex", {at(curve_noise_x), at(curve_noise_y)});
  blockMat->SetOffset("_Final_Diss_T", {at(curve_dissolve_x), at(curve_dissolve_y)});
  blockMat->Set("_dist_s_all", at(curve_noise_strength));
  blockMat->Set("_Dissloved_disslove_Value", at(curve_dissolve_strength));
}

void UIParticleDissolveBinder::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIParticleDissolveBinder&>(other);
  Clip = from.Clip, ClipMultiplier = from.ClipMultiplier, EdgeWidth = from.EdgeWidth, Smoothness = from.Smoothness;
  GlobalClip = from.GlobalClip, UseGlobalClip = from.UseGlobalClip;
}

void UIParticleDissolveBinder::Apply() {
  auto* const particles = node->Get<UIParticleComponent>();
  if (!particles || !particles->material) return;
  Material& material = *particles->material;
  material.Set("_Clip", Clip);
  material.Set("_ClipMultiplier", ClipMultiplier);
  if (EdgeWidth >= 0) material.Set("_EdgeWidth", EdgeWidth);
  if (Smoothness >= 0) material.Set("_Smoothness", Smoothness);
  material.Set("_GlobalClip", GlobalClip);
  material.Set("_UseGlobalClip", UseGlobalClip ? 1.0F : 0.0F);
  particles->MarkChanged();
}
