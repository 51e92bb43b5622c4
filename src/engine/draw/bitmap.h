#pragma once
// Pictures in memory, and the shapes that are drawn into them. The y axis points down here, as in every picture file.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

// A colour as the picture holds it: 0xAARRGGBB, the colours multiplied with the alpha.
using Pixel = std::uint32_t;
Pixel PixelOf(Color color);

constexpr Color Rgb(std::uint32_t hex, float alpha = 1) {
  return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, alpha};
}
constexpr Color Darker(Color c, float by) { return Lerp(c, Color{0, 0, 0, c.a}, by); }
constexpr Color Lighter(Color c, float by) { return Lerp(c, Color{1, 1, 1, c.a}, by); }

struct Bitmap {
  int width = 0, height = 0;
  std::vector<Pixel> pixels;

  Bitmap() = default;
  Bitmap(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
  bool Empty() const { return pixels.empty(); }
  Pixel* Row(int y) { return pixels.data() + std::size_t(y) * width; }
  const Pixel* Row(int y) const { return pixels.data() + std::size_t(y) * width; }

  void Put(const Bitmap& other, int x, int y);  // over what is there
};

Pixel Over(Pixel above, Pixel below);
Pixel Scaled(Pixel pixel, int by255);
Pixel Multiplied(Pixel pixel, Color by);

Bitmap Resized(const Bitmap& from, int width, int height);
// Corners and edges keep their size, as far as there is room.
Bitmap Stretched(const Bitmap& from, int width, int height, int left, int right, int top, int bottom);

struct Gradient {
  Color top, bottom;
  Gradient(Color both) : top(both), bottom(both) {}
  Gradient(Color top, Color bottom) : top(top), bottom(bottom) {}
};

// A distance to a shape's edge, negative inside.
using Shape = std::function<float(Vec2)>;

struct Box {
  float x, y, width, height;
  Box Inset(float by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
  Box Moved(float dx, float dy) const { return {x + dx, y + dy, width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
};

// `soft`: over how many pixels the edge fades out.
void FillRound(Bitmap& into, Box box, float radius, Gradient paint, float soft = 1);
void FillShape(Bitmap& into, Box around, const Shape& shape, Gradient paint, float soft = 1);

Shape CircleAt(Vec2 center, float radius);
Shape RingAt(Vec2 center, float radius, float thickness);
Shape PolygonOf(std::vector<Vec2> corners, float rounding = 0);
Shape LineOf(Vec2 from, Vec2 to, float thickness);
Shape AnyOf(std::vector<Shape> shapes);

// --- Files ---
// PNG and JPEG are known. Damaged pictures are empty, and so are those that would take more memory than there may be.
Bitmap ReadPicture(const std::string& bytes);
// So many it says that it has, before any of them is read: a small file can hold a picture of some gigabytes.
std::uint64_t PixelsOf(std::string_view bytes);
bool WritePng(const Bitmap& picture, const std::string& file);
