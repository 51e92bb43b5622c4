#pragma once

#include "engine/ui/graphic.h"

// Gives a label its own material, with a gradient, an outline and shadows.
class TextEffect : public Component {
 public:
  int fontSize = 24;
  Color startColor{1, 1, 1, 1}, endColor{0, 0, 0, 1};
  Color outlineColor{0, 0, 0, 1};
  float outlineSize = 2;
  Color shadowColor{0.5f, 0.5f, 0.5f, 1};
  Vec2 shadowOffset{1, -1};
  Color shadowEffectColor{1, 1, 1, 1};
  Vec3 shadowEffectDistance{1, -1, 0};

  void ApplyTextEffects();  // call it after settings were changed

  void OnWake() override;
  void OnStart() override { ApplyTextEffects(); }
  void CopyFrom(const Component& other) override;

 private:
  Ref<Text> textComponent;
  MaterialRef textMaterial;
};
