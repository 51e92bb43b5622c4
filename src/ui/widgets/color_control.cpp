#include "ui/widgets/color_control.h"

#include "ui/release_manager.h"

void UIColorControl::OnWake() {
  graphic = node->Get<Graphic>();
  if (!graphic) return;
  ReleaseManager::Instance().LoadShader("ColorShader", "common_shaders", [this](const AssetRef<Shader>& shader) {
    graphic->material = std::make_shared<Material>(shader->name);
  });
  Apply();
}

void UIColorControl::Apply() {
  if (!graphic || !graphic->material) return;
  constexpr const char* kKeywords[] = {"UI_ADDCOLOR", "UI_MULTICOLOR", "UI_GRAY"};
  if (int(type) < 0 || int(type) >= int(std::size(kKeywords))) return;
  Material& material = *graphic->material;
  material.Set("_AddColor", _AddColor);
  if (type == ::ControlType::AddColor) material.Set("_LightControl", _LightControl);
  if (type == ::ControlType::Gray) material.Set("_LightLow", _LightLow), material.Set("_LightHigh", _LightHigh);
  for (const char* keyword : kKeywords) material.keywords.erase(keyword);
  material.keywords.insert(kKeywords[int(type)]);
  graphic->MarkChanged();
}

void UIColorControl::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIColorControl&>(other);
  _AddColor = from._AddColor, _LightHigh = from._LightHigh, _LightLow = from._LightLow;
  _LightControl = from._LightControl, type = from.type;
}

void UIHsv::OnWake() {
  graphic = node->Get<Graphic>();
  if (!graphic) return;
  graphic->material = std::make_shared<Material>("UI/ColorGradation_HSV");
  Apply();
}

void UIHsv::Apply() {
  if (!graphic || !graphic->material) return;
  const auto [low, high] = std::minmax({hsv.r, hsv.g, hsv.b});
  const float spread = high - low;
  float hue = 0;  // from 0 to 6; 0 is red, 2 is green, 4 is blue
  if (spread > 0)
    hue = high == hsv.r   ? (hsv.g - hsv.b) / spread
          : high == hsv.g ? 2 + (hsv.b - hsv.r) / spread
                          : 4 + (hsv.r - hsv.g) / spread;
  graphic->material->Set("_Hue", (hue < 0 ? hue + 6 : hue) * 60);
  graphic->material->Set("_Saturation", high > 0 ? spread / high : 0);
  graphic->material->Set("_Value", high);
  graphic->MarkChanged();
}
