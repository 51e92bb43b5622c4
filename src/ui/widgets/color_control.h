#pragma once
// Colour changes of an image or a text: brighter, tinted, grey, or turned to another hue.

#include "engine/ui/graphic.h"

enum class ControlType { AddColor, MultColor, Gray };

class UIColorControl : public Component {
 public:
  void AddColor(Color value) { _AddColor = value, Apply(); }
  void LightHigh(float value) { _LightHigh = value, Apply(); }
  void LightLow(float value) { _LightLow = value, Apply(); }
  void ControlType(::ControlType value) { type = value, Apply(); }

  void OnWake() override;
  void CopyFrom(const Component& other) override;

 private:
  void Apply();

  Color _AddColor{1, 1, 1, 1};
  // for Gray: the highest and the lowest brightness of the greys, from 0 to 1
  float _LightHigh = 0.45f, _LightLow = 0.25f;
  float _LightControl = 0.5f;  // for AddColor: how strongly the colour is added, from 0 to 1
  ::ControlType type = ::ControlType::AddColor;
  Ref<Graphic> graphic;
};

class UIHsv : public Component {
 public:
  Color hsv{1, 1, 1, 1};  // the graphic gets the hue, the saturation and the brightness of this colour

  Color Hsv() const { return hsv; }
  void Hsv(Color value) { hsv = value, Apply(); }

  void OnWake() override;
  void CopyFrom(const Component& other) override { hsv = static_cast<const UIHsv&>(other).hsv; }

 private:
  void Apply();
  Ref<Graphic> graphic;
};
