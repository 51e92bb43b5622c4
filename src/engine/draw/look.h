#pragma once
// Finds out from an element's fields and its material how the element is drawn.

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
  Color color;  // colour by which the colours of all letters are multiplied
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
// Keeps only the sector of the picture that `fill` covers, as in a pie chart. `fill`: 0 to 1.
void CutRadial(Bitmap& picture, const ShownImage& image, float fill);

// A dark layer with a hole that shows the player where to tap.
struct Hole {
  enum class Shape { Circle, Rectangle, Ellipse };
  Shape shape;
  Vec2 middle, half;  // the hole's centre and half its size, in the element's own coordinates
  float soft;
};
std::optional<Hole> HoleOf(const Graphic& graphic);
// Draws the hole and the part of the dark layer next to it. `left`, `top`: upper left corner of this picture, in pixels
// from the hole's middle.
Bitmap DrawHole(const Hole& hole, int width, int height, float left, float top, float scale);

std::shared_ptr<const SpriteArt> GlowArt();  // a soft round dot, for glowing particles
