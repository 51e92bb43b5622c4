#pragma once
// Finds out how an element is drawn, from its fields and its material.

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

Color ColorOf(const Graphic& graphic);  // the element's colour, multiplied with its material's colour

struct ShownText {
  TextLook look;
  Color color;  // multiplied with the colours of all letters
};
ShownText LookOf(const Text& text);
std::uint64_t KeyOf(const TextLook& look);

// Fields of an image that determine its picture, copied because the image may be destroyed before it is drawn.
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
// keeps only the part of the circle that `fill` covers
void CutRadial(Bitmap& picture, const ShownImage& image, float fill);

// A dark layer with a hole that shows where to tap. HoleOf: none if the material has no hole.
struct Hole {
  enum class Shape { Circle, Rectangle, Ellipse };
  Shape shape;
  Vec2 middle, half;  // in the element's own coordinates
  float soft;
};
std::optional<Hole> HoleOf(const Graphic& graphic);
// Draws the part of the layer around the hole. `left`, `top`: upper left corner of this part, in pixels from the hole's
// middle.
Bitmap DrawHole(const Hole& hole, int width, int height, float left, float top, float scale);

std::shared_ptr<const SpriteArt> GlowArt();  // a soft dot
