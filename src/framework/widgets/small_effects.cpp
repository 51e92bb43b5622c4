#include "framework/widgets/small_effects.h"

#include "base/texts.h"
#include "engine/time.h"
#include "engine/twin.h"

void FrameShow::CopyFrom(const Component& other) {
  frameText = TwinOf(static_cast<const FrameShow&>(other).frameText, other, *this);
}

void FrameShow::OnFrame() {
  if (!frameText) return;
  deltaTime += (Time::RealDelta() - deltaTime) * 0.1F;
  frameText->SetText(TextOf(1 / deltaTime) + TextOf(deltaTime * 1000));
}

void ChangedRotatedMaskMat::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ChangedRotatedMaskMat&>(other);
  _EdgeColor = from._EdgeColor, _MaskTiliing = from._MaskTiliing, _MaskOffset = from._MaskOffset;
  _MaskRotateSpeed = from._MaskRotateSpeed;
}

void ChangedRotatedMaskMat::OnFrame() {
  if (!m_TargetUI || !m_TargetUI->material) return;
  Material& material = *m_TargetUI->material;
  material.Set("_EdgeColor", _EdgeColor);
  material.Set("_MaskTex_ST", Material::Vector{_MaskTiliing.x, _MaskTiliing.y, _MaskOffset.x, _MaskOffset.y});
  material.Set("_MaskRotateSpeed", _MaskRotateSpeed);
}

void RotateCharacter::OnFrame() {
  const Vec3 now = node->rotation + Rotation * Time::Delta();
  node->rotation = {std::fmod(now.x, 360.F), std::fmod(now.y, 360.F), std::fmod(now.z, 360.F)};
}
