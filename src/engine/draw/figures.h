#pragma once
// Draws figures by name. Callable from any thread. Names:
// - "🐺": an emoji
// - "🥁/blue": an emoji with another main colour
// - "🐷^🎩": an emoji with the second one on its head
// - "coin", "chest", "openchest", "goldbars": drawn by code
// - any other name: a sprite

#include "engine/draw/faces.h"
#include "engine/draw/palette.h"

bool IsOfColorFont(std::string_view name);
const Color* DyeOf(std::string_view name);  // the colour for a name such as "blue"; null for an unknown name

// Draws a figure with a dark outline. `side`: length of the figure's longer side, in pixels. `edge`: factor for the
// outline's width.
Bitmap DrawFigure(const std::string& figure, float side, float edge = 1);

struct Lettering {
  Gradient paint{palette::kText, Rgb(0xe9e4ff)};
  float edge = 0.1f;  // width of the outline, in fractions of the letters' size
  Face face = Face::Bold;
};
// Draws words around `middle`, as large as they fit into `room`.
void PutWords(Bitmap& into, std::string_view words, Vec2 middle, Vec2 room, const Lettering& lettering = {});
void PutMiddle(Bitmap& into, const Bitmap& picture, Vec2 middle);
