#include "engine/draw/look.h"

#include "engine/draw/cache.h"

Color ColorOf(const Graphic& graphic) { return graphic.color; }

TextLook LookOf(const Text& text) {
  TextLook look;
  look.outline = text.outline, look.outlineWidth = text.outlineWidth;
  look.shadow = text.shadow, look.shadowOffset = text.shadowOffset;
  return look;
}

std::uint64_t KeyOf(const TextLook& look) {
  Hash hash;
  for (Color c : {look.fill.top, look.fill.bottom, look.outline, look.shadow}) hash << std::uint64_t(PixelOf(c)) << c.a;
  return hash << look.outlineWidth << look.shadowOutlineWidth << look.shadowOffset.x << look.shadowOffset.y;
}

Bitmap DrawSprite(const Image& image, int width, int height, float scale) {
  if (!image.sprite || !image.sprite->art) {
    Bitmap white(width, height);
    std::ranges::fill(white.pixels, 0xffffffff);
    return white;
  }
  const Sprite& sprite = *image.sprite;
  const bool hasBorders = sprite.left + sprite.right + sprite.top + sprite.bottom > 0;
  if (image.type != Image::Type::Sliced || !hasBorders) return sprite.art->Draw(width, height, scale);
  const auto pixels = [scale](float units) { return std::max(1, int(std::lround(units * scale))); };
  return Stretched(sprite.art->Draw(pixels(sprite.size.x), pixels(sprite.size.y), scale), width, height,
                   pixels(sprite.left), pixels(sprite.right), pixels(sprite.top), pixels(sprite.bottom));
}

void CutRadial(Bitmap& picture, const Image& image, float fill) {
  // Where the turn begins, and around which point: a whole one around the middle, a half one around the middle of a
  // side, a quarter around a corner.
  const int quarters = image.fillMethod == Image::FillMethod::Radial90    ? 1
                       : image.fillMethod == Image::FillMethod::Radial180 ? 2
                                                                          : 4;
  const int origin = image.fillOrigin & 3;
  constexpr Vec2 kSides[] = {{0.5f, 1}, {1, 0.5f}, {0.5f, 0}, {0, 0.5f}};  // bottom, right, top, left
  constexpr Vec2 kCorners[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
  const Vec2 around = quarters == 4 ? Vec2{0.5f, 0.5f} : quarters == 2 ? kSides[origin] : kCorners[origin];
  constexpr float kTurn = 2 * std::numbers::pi_v<float>;
  // Angles run clockwise from straight down, as the origins do backwards.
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
