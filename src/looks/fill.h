#pragma once
// Draws large shapes. A function says for each pixel whether it is inside the shape.

#include "engine/draw/bitmap.h"
#include "engine/draw/rows.h"

// Draws a shape inside `box`. `away(x, y)` returns how far a pixel is outside of the shape, and `paint(x, y)` returns
// its colour.
template <class Away, class Paint>
void FillBy(Bitmap& into, Box box, const Away& away, const Paint& paint) {
  const int left = std::max(0, int(box.x)), right = std::min(into.width, int(box.x + box.width) + 1);
  const int top = std::max(0, int(box.y)), bottom = std::min(into.height, int(box.y + box.height) + 1);
  EachRow(top, bottom, right - left, [&](int y) {
    Pixel* const row = into.Row(y);
    for (int x = left; x < right; ++x) {
      const float cover = 0.5f - away(float(x) + 0.5f, float(y) + 0.5f);
      if (cover <= 0) continue;
      Color color = paint(float(x) + 0.5f, float(y) + 0.5f);
      color.a *= std::min(1.f, cover);
      row[x] = Over(PixelOf(color), row[x]);
    }
  });
}

// Fills the picture with a smooth gradient from `top` to `bottom`, between the heights `from` and `to`.
void FillSky(Bitmap& into, Color top, Color bottom, float from, float to);

// Returns how far a point is outside of a box with round corners. Negative if the point is inside.
inline float AwayFromRound(float x, float y, Box box, float radius) {
  const float dx = std::abs(x - box.x - box.width / 2) - box.width / 2 + radius;
  const float dy = std::abs(y - box.y - box.height / 2) - box.height / 2 + radius;
  return std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - radius;
}

// A number from 0 to 1 that looks random, but is always the same for the same `number`.
inline float Chance(int number) { return std::fmod(std::abs(std::sin(float(number) * 12.9898f) * 43758.547f), 1.f); }
