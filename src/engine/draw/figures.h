#pragma once
// Figures by name:  "🐺" is a picture of the colour font, "🥁/blue" has another main colour, "🐷^🎩" wears the
// second one on top of the first; "coin", "chest", "openchest" and "goldbars" are our own, and so is every other name
// that a sprite can have. Any sprite may be named like that. All of this may run on other threads.

#include "engine/draw/faces.h"
#include "engine/draw/palette.h"

bool IsOfColorFont(std::string_view name);
const Color* DyeOf(std::string_view name);  // "blue"

// With a bold dark edge, and lighter above than below. The larger side of what is seen has that size.
Bitmap DrawFigure(const std::string& figure, float side, float edge = 1);

struct Lettering {
  Gradient paint{palette::kText, Rgb(0xe9e4ff)};
  float edge = 0.1f;  // in parts of the letters' size
  Face face = Face::Bold;
};
// As large as they fit, around that middle.
void PutWords(Bitmap& into, std::string_view words, Vec2 middle, Vec2 room, const Lettering& lettering = {});
void PutMiddle(Bitmap& into, const Bitmap& picture, Vec2 middle);
