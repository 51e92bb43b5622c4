#pragma once
// From an element's fields and its material to what is drawn.

#include "engine/draw/art.h"
#include "engine/draw/type.h"

// What a material does to the colours of a picture.
struct Filter {
  bool gray = false;
  Color add{0, 0, 0, 0};
  bool Any() const { return gray || add.a > 0; }
  std::uint64_t Key() const;
  Color On(Color color) const;
  void On(Bitmap& picture) const;
};
Filter FilterOf(const Graphic& graphic);

Color ColorOf(const Graphic& graphic);  // its own, and what its material multiplies it with

struct ShownText {
  TextLook look;
  Color color;  // that it is multiplied with
};
ShownText LookOf(const Text& text);
std::uint64_t KeyOf(const TextLook& look);

// What of an image counts for its picture, also after its end.
struct ShownImage {
  AssetRef<Sprite> sprite;
  Image::Type type;
  Image::FillMethod fillMethod;
  int fillOrigin;
  bool clockwise, fillsSliced;
  explicit ShownImage(const Image& image);
  bool IsRadial() const;
};
Bitmap DrawSprite(const ShownImage& image, int width, int height, float scale);
void CutRadial(Bitmap& picture, const ShownImage& image, float fill);  // leaves only that part of the circle

// A dark layer with a hole in it, that shows what to touch. None when the material asks for nothing of the kind.
struct Hole {
  enum class Shape { Circle, Rectangle, Ellipse };
  Shape shape;
  Vec2 middle, half;  // in the element's own coordinates
  float soft;
};
std::optional<Hole> HoleOf(const Graphic& graphic);
// The part of the layer around the hole: `left` and `top` say where that begins, seen from the hole's middle, in
// pixels.
Bitmap DrawHole(const Hole& hole, int width, int height, float left, float top, float scale);

std::shared_ptr<const SpriteArt> GlowArt();  // a soft dot
