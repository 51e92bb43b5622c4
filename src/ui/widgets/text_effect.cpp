#include "ui/widgets/text_effect.h"

void TextEffect::OnWake() {
  textComponent = node->Get<Text>();
  if (!textComponent) return;
  const MaterialRef& shared = textComponent->material;
  textMaterial = shared ? shared->Copy() : std::make_shared<Material>();
  textComponent->material = textMaterial;
}

void TextEffect::ApplyTextEffects() {
  if (!textComponent) return;
  constexpr float kMinLength = 1e-5f;  // lengths below this count as 0
  Material& material = *textMaterial;
  textComponent->SetSize(fontSize);
  textComponent->maxSize = fontSize;
  material.Set("_GradientStartColor", startColor);
  material.Set("_GradientEndColor", endColor);
  material.Set("_OutlineSize", outlineSize);
  material.Set("_OutlineColor", outlineColor);
  material.Set("_ShadowOffset", Material::Vector{shadowOffset.x, shadowOffset.y});
  material.Set("_ShadowColor", shadowColor);
  const Vec3& distance = shadowEffectDistance;
  material.Set("_ShadowEffectDistance", Material::Vector{distance.x, distance.y, distance.z});
  material.Set("_ShadowEffectColor", shadowEffectColor);
  const auto enable = [&](const char* keyword, bool on) {
    if (on)
      material.keywords.insert(keyword);
    else
      material.keywords.erase(keyword);
  };
  enable("ENABLE_OUTLINE", outlineSize > 0);
  enable("ENABLE_SHADOW", shadowOffset.Length() >= kMinLength);
  enable("ENABLE_SHADOW_EFFECT", distance.Length() >= kMinLength);
  textComponent->MarkChanged();
}

void TextEffect::CopyFrom(const Component& other) {
  const auto& from = static_cast<const TextEffect&>(other);
  fontSize = from.fontSize, startColor = from.startColor, endColor = from.endColor;
  outlineColor = from.outlineColor, outlineSize = from.outlineSize;
  shadowColor = from.shadowColor, shadowOffset = from.shadowOffset;
  shadowEffectColor = from.shadowEffectColor, shadowEffectDistance = from.shadowEffectDistance;
}
