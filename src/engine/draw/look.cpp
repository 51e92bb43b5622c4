#include "engine/draw/look.h"

#include "engine/draw/cache.h"
#include "engine/draw/scan.h"
#include "engine/ui/sliced_fill.h"

// --- Materials ---

namespace {

float Luma(float r, float g, float b) { return 0.3f * r + 0.59f * g + 0.11f * b; }

Color FirstColor(const Material& material, std::initializer_list<std::string_view> names, Color otherwise) {
  for (std::string_view name : names)
    if (material.Has(name)) return material.GetColor(name);
  return otherwise;
}

}  // namespace

Filter FilterOf(const Graphic& graphic) {
  Filter filter;
  if (!graphic.material) return filter;
  const Material& material = *graphic.material;
  filter.gray = material.keywords.contains("UI_GRAY") || material.shader.ends_with("Gray");
  if (material.keywords.contains("UI_ADDCOLOR")) {
    filter.add = material.GetColor("_AddColor");
    filter.add.a *= 0.5f * material.Float("_LightControl");
  }
  return filter;
}

std::uint64_t Filter::Key() const { return Any() ? std::uint64_t(Hash() << gray << std::uint64_t(PixelOf(add))) : 0; }

Color Filter::On(Color color) const {
  if (gray) color.r = color.g = color.b = Luma(color.r, color.g, color.b);
  return {color.r + add.r * add.a, color.g + add.g * add.a, color.b + add.b * add.a, color.a};
}

void Filter::On(Bitmap& picture) const {
  if (!Any()) return;
  for (Pixel& pixel : picture.pixels) {
    const float alpha = float(pixel >> 24);
    if (alpha == 0) continue;
    const auto part = [&](int shift) { return float(pixel >> shift & 255) / alpha; };
    pixel = PixelOf(On(Color{part(16), part(8), part(0), alpha / 255}));
  }
}

Color ColorOf(const Graphic& graphic) {
  const Color own = graphic.color;
  if (!graphic.material || !graphic.material->keywords.contains("UI_MULTICOLOR")) return own;
  const Color by = graphic.material->GetColor("_AddColor");
  return {own.r * by.r, own.g * by.g, own.b * by.b, own.a * by.a};
}

// --- Texts ---

namespace {

// A text's colours: at the top and at the bottom of its letters, and of its shadow.
struct MeshColors {
  Color top, bottom, shadow{0, 0, 0, 0};
  bool changed = false;
};

MeshColors ColorsOf(Text& text) {
  MeshColors colors;
  float highest = std::numeric_limits<float>::lowest(), lowest = std::numeric_limits<float>::max();
  for (const MeshPoint& point : text.Mesh()) {
    if (point.uv3.x < 0) {  // mesh effects mark the points of a shadow by a negative uv3.x
      colors.shadow = point.color;
      continue;
    }
    if (point.position.y > highest) highest = point.position.y, colors.top = point.color;
    if (point.position.y < lowest) lowest = point.position.y, colors.bottom = point.color;
  }
  colors.changed = colors.top != text.color || colors.bottom != text.color;
  return colors;
}

bool HasMeshEffect(const Text& text) {
  return std::ranges::any_of(text.node->Components(), [](const Component* component) {
    return PartOf(*component) == Part::MeshEffect && component->Running();
  });
}

const MeshColors& KnownColorsOf(const Text& text, const TextLook& look) {
  static Cache<MeshColors> known(500);
  const Color c = text.color;
  const std::uint64_t key =
      Hash() << std::uint64_t(reinterpret_cast<std::uintptr_t>(&text)) << std::uint64_t(text.Version())
             << KeyOf(text.node->Size(), text.GetText(), text.style) << KeyOf(look) << c.r << c.g << c.b << c.a;
  if (const MeshColors* colors = known.Find(key)) return *colors;
  known.Trim();
  return known.Add(key, ColorsOf(const_cast<Text&>(text)));
}

}  // namespace

ShownText LookOf(const Text& text) {
  ShownText shown{{}, ColorOf(text)};
  TextLook& look = shown.look;
  look.outline = text.outline, look.outlineWidth = text.outlineWidth;
  look.shadow = text.shadow, look.shadowOffset = text.shadowOffset;
  if (text.material) {
    const Material& material = *text.material;
    if (const float width = material.Float("_OutlineWidth") + material.Float("_OutlineSize"); width > 0) {
      look.outline = material.GetColor("_OutlineColor");
      look.outlineWidth = width;
    }
    look.fill.top = FirstColor(material, {"_GradientStartColor"}, {});
    look.fill.bottom = FirstColor(material, {"_GradientEndColor"}, look.fill.top);
    look.shadow = FirstColor(material, {"_ShadowColor"}, look.shadow);
    look.shadowOutlineWidth = material.Float("_ShadowOutlineWidth");
    for (std::string_view offset : {"_OutlineOffset", "_ShadowOffset"})
      if (material.Has(offset)) look.shadowOffset = {material.GetVector(offset).x, material.GetVector(offset).y};
  }
  if (!HasMeshEffect(text)) return shown;
  const MeshColors& colors = KnownColorsOf(text, look);
  if (colors.shadow.a > 0) look.shadow = colors.shadow;
  if (colors.changed) {
    look.fill = {colors.top.WithAlpha(1), colors.bottom.WithAlpha(1)};
    shown.color = Color{}.WithAlpha(text.color.a);
  }
  return shown;
}

std::uint64_t KeyOf(const TextLook& look) {
  Hash hash;
  for (Color c : {look.fill.top, look.fill.bottom, look.outline, look.shadow}) hash << std::uint64_t(PixelOf(c)) << c.a;
  return hash << look.outlineWidth << look.shadowOutlineWidth << look.shadowOffset.x << look.shadowOffset.y;
}

ShownImage::ShownImage(const Image& image)
    : sprite(image.sprite),
      type(image.type),
      fillMethod(image.fillMethod),
      fillOrigin(image.fillOrigin),
      clockwise(image.clockwise),
      fillsSliced(FillsSliced(image)) {}

bool ShownImage::IsRadial() const {
  return type == Image::Type::Filled && fillMethod != Image::FillMethod::Horizontal &&
         fillMethod != Image::FillMethod::Vertical;
}

Bitmap DrawSprite(const ShownImage& image, int width, int height, float scale) {
  if (!image.sprite || !image.sprite->art) {
    Bitmap white(width, height);
    std::ranges::fill(white.pixels, 0xffffffff);
    return white;
  }
  const Sprite& sprite = *image.sprite;
  const bool hasBorders = sprite.left + sprite.right + sprite.top + sprite.bottom > 0;
  if ((image.type != Image::Type::Sliced && !image.fillsSliced) || !hasBorders)
    return sprite.art->Draw(width, height, scale);
  const auto pixels = [scale](float units) { return std::max(1, int(std::lround(units * scale))); };
  return Stretched(sprite.art->Draw(pixels(sprite.size.x), pixels(sprite.size.y), scale), width, height,
                   pixels(sprite.left), pixels(sprite.right), pixels(sprite.top), pixels(sprite.bottom));
}

void CutRadial(Bitmap& picture, const ShownImage& image, float fill) {
  // Finds the angle at which the filling starts, and the point around which the filling turns.
  const int quarters = image.fillMethod == Image::FillMethod::Radial90    ? 1
                       : image.fillMethod == Image::FillMethod::Radial180 ? 2
                                                                          : 4;
  const int origin = image.fillOrigin & 3;
  constexpr Vec2 kSides[] = {{0.5f, 1}, {1, 0.5f}, {0.5f, 0}, {0, 0.5f}};  // bottom, right, top, left
  constexpr Vec2 kCorners[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
  const Vec2 around = quarters == 4 ? Vec2{0.5f, 0.5f} : quarters == 2 ? kSides[origin] : kCorners[origin];
  constexpr float kTurn = 2 * std::numbers::pi_v<float>;
  // Angles are clockwise, and 0 is straight down. `origin` counts the sides and corners counter-clockwise.
  const float first = quarters == 4   ? -kTurn / 4 * float(origin)
                      : quarters == 2 ? kTurn / 4 - kTurn / 4 * float(origin)
                                      : kTurn / 2 + kTurn / 4 * float(origin);
  const float whole = kTurn * float(quarters) / 4;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      const float dx = (float(x) + 0.5f) / float(picture.width) - around.x;
      const float dy = (float(y) + 0.5f) / float(picture.height) - around.y;
      float angle = std::atan2(-dx, dy) - first;
      angle -= std::floor(angle / kTurn) * kTurn;
      if (!image.clockwise) angle = whole - angle + (angle > whole ? kTurn : 0);
      if (angle > whole * fill) picture.Row(y)[x] = 0;
    }
}

std::optional<Hole> HoleOf(const Graphic& graphic) {
  if (!graphic.material || !graphic.material->Has("_MaskType")) return {};
  const Material& material = *graphic.material;
  const auto [x, y, z, w] = material.GetVector("_Origin");
  const float soft = std::max(1.f, material.Float("_Blur"));
  const int type = int(material.Float("_MaskType"));
  if (type == 1) return Hole{Hole::Shape::Rectangle, {(x + z) / 2, (y + w) / 2}, {(z - x) / 2, (w - y) / 2}, soft};
  if (type == 3) return Hole{Hole::Shape::Ellipse, {x, y}, {z, w}, soft};
  return Hole{Hole::Shape::Circle, {x, y}, {z, z}, soft};
}

Bitmap DrawHole(const Hole& hole, int width, int height, float left, float top, float scale) {
  Bitmap layer(width, height);
  const Vec2 half = hole.half * scale;
  const float soft = hole.soft * scale;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const float dx = std::abs(left + float(x) + 0.5f), dy = std::abs(top + float(y) + 0.5f);
      float outside = std::max(dx - half.x, dy - half.y);
      if (hole.shape != Hole::Shape::Rectangle)
        outside = (std::hypot(dx / std::max(1.f, half.x), dy / std::max(1.f, half.y)) - 1) * std::min(half.x, half.y);
      layer.Row(y)[x] = Scaled(0xffffffff, int(std::clamp(outside / soft + 1, 0.f, 1.f) * 255));
    }
  return layer;
}

std::shared_ptr<const SpriteArt> GlowArt() {
  return ArtByRule([](Bitmap& into, float) {
    const float radius = float(std::min(into.width, into.height)) / 2;
    const Vec2 middle{float(into.width) / 2, float(into.height) / 2};
    for (int y = 0; y < into.height; ++y)
      for (int x = 0; x < into.width; ++x) {
        const float t = 1 - (Vec2{float(x) + 0.5f, float(y) + 0.5f} - middle).Length() / radius;
        if (t > 0) into.Row(y)[x] = PixelOf({1, 1, 1, std::min(1.f, t * t * 2)});
      }
  });
}
