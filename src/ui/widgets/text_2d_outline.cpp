#include "ui/widgets/text_2d_outline.h"

#include "base/numbers.h"
#include "ui/release_manager.h"

namespace {

constexpr float kMinLength = 1e-5f;  // lengths below this count as 0

Vec2 Direction(Vec2 way) { return way.Length() > kMinLength ? way / way.Length() : Vec2{}; }

// Rounds a colour to one byte for each channel, since the points of a mesh store colours like this.
Color InBytes(Color color) {
  const auto part = [](float value) { return float(RoundEven(std::clamp(value, 0.f, 1.f) * 255)) / 255; };
  return {part(color.r), part(color.g), part(color.b), part(color.a)};
}
float TimesInBytes(float a, float b) { return std::floor(a * b * 255 + kMinLength) / 255; }

// Makes one triangle of a letter larger by `width` on each side, so that there is space for the outline.
void Expand(MeshPoint* corners, float width) {
  const auto [left, right] = std::minmax({corners[0].position.x, corners[1].position.x, corners[2].position.x});
  const auto [low, high] = std::minmax({corners[0].position.y, corners[1].position.y, corners[2].position.y});
  const auto [uLow, uHigh] = std::minmax({corners[0].uv.x, corners[1].uv.x, corners[2].uv.x});
  const auto [vLow, vHigh] = std::minmax({corners[0].uv.y, corners[1].uv.y, corners[2].uv.y});
  const Vec2 middle{(left + right) / 2, (low + high) / 2};

  struct Edge {
    Vec2 way, uv;
  };
  Edge across{Vec2(corners[1].position) - Vec2(corners[0].position), corners[1].uv - corners[0].uv};
  Edge up{Vec2(corners[2].position) - Vec2(corners[1].position), corners[2].uv - corners[1].uv};
  if (std::abs(Direction(across.way).x) <= std::abs(Direction(up.way).x)) std::swap(across, up);
  const auto perUnit = [](const Edge& edge, float along) {
    const float length = edge.way.Length();
    return length > kMinLength ? edge.uv / length * (along > 0 ? 1.f : -1.f) : Vec2{};
  };
  const Vec2 uvAcross = perUnit(across, across.way.x), uvUp = perUnit(up, up.way.y);

  for (MeshPoint* corner = corners; corner < corners + 3; ++corner) {
    const float dx = corner->position.x > middle.x ? width : -width,
                dy = corner->position.y > middle.y ? width : -width;
    corner->position.x += dx, corner->position.y += dy;
    corner->uv += uvAcross * dx + uvUp * dy;
    corner->uv1 = {uLow, vLow}, corner->uv2 = {uHigh, vHigh};
  }
}

void Expand(std::vector<MeshPoint>& triangles, float width) {
  for (std::size_t i = 0; i + 3 <= triangles.size(); i += 3) Expand(&triangles[i], width);
}

void Colour(std::vector<MeshPoint>& triangles, const ColorGradient& gradient) {
  if (triangles.empty() || gradient.colors.empty()) return;
  const auto [lowest, highest] =
      std::ranges::minmax_element(triangles, {}, [](const MeshPoint& point) { return point.position.y; });
  const float top = highest->position.y, height = top - lowest->position.y;
  for (MeshPoint& point : triangles) {
    const Color color = InBytes(gradient.At(height > 0 ? (top - point.position.y) / height : 0));
    point.color = color.WithAlpha(TimesInBytes(color.a, point.color.a));
  }
}

}  // namespace

void Text2DOutline::OnWake() {
  graphic_ = node->Get<Graphic>();
  if (!graphic_) return LogError("No Graphic Component !");
  const AssetRef<Shader> shader = ReleaseManager::Instance().Text2DOutlineShader();
  if (!shader) return;
  graphic_->material = material_ = std::make_shared<Material>(shader->name);
}

void Text2DOutline::_Refresh() {
  if (!graphic_) return;
  if (material_) {
    const Vec2 offset = ShadowOutlineOffset;
    material_->Set("_OutlineColor", *OutlineColor);
    material_->Set("_OutlineWidth", *OutlineWidth);
    material_->Set("_OutlineOffset", Material::Vector{offset.x, offset.y});
    material_->Set("_ShadowOutlineColor", *ShadowOutlineColor);
    material_->Set("_ShadowOutlineWidth", *ShadowOutlineWidth);
    if (OutlineWidth > 0)
      material_->keywords.insert("OUTLINEWIDTH_ON");
    else
      material_->keywords.erase("OUTLINEWIDTH_ON");
  }
  graphic_->MarkChanged();
}

void Text2DOutline::OnDisable() {
  if (graphic_) graphic_->MarkChanged();
}

void Text2DOutline::OnDestroy() {
  if (graphic_ && graphic_->material == material_) graphic_->material = nullptr;
}

void Text2DOutline::ModifyMesh(std::vector<MeshPoint>& triangles) {
  std::vector<MeshPoint> shadow;
  if (BUseShadow) {
    shadow = triangles;
    Expand(shadow, ShadowOutlineWidth);
    const ColorGradient& gradient = ShadowGradient;
    const Color color = InBytes(gradient.colors.empty() ? Color{0, 0, 0, 1} : gradient.colors.front().color);
    for (MeshPoint& point : shadow) {
      point.position.x += (*ShadowOutlineOffset).x, point.position.y += (*ShadowOutlineOffset).y;
      point.color = color.WithAlpha(BShadowAlphaStand ? color.a : TimesInBytes(color.a, point.color.a));
      point.uv3.x = -1;  // marks this point as a part of the shadow, for the shader
    }
    if (BUseShadowGradient) Colour(shadow, gradient);
  }
  Expand(triangles, OutlineWidth);
  if (BUseTextGradient) Colour(triangles, TextGradient);
  triangles.insert(triangles.begin(), shadow.begin(), shadow.end());
}

void Text2DOutline::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Text2DOutline&>(other);
  OutlineColor = from.OutlineColor, OutlineWidth = from.OutlineWidth;
  BUseTextGradient = from.BUseTextGradient, TextGradient = from.TextGradient;
  BUseShadow = from.BUseShadow, BShadowAlphaStand = from.BShadowAlphaStand;
  ShadowGradient = from.ShadowGradient, BUseShadowGradient = from.BUseShadowGradient;
  ShadowOutlineColor = from.ShadowOutlineColor, ShadowOutlineOffset = from.ShadowOutlineOffset;
  ShadowOutlineWidth = from.ShadowOutlineWidth;
}
