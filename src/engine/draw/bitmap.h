#pragma once
// Pictures in memory, and the shapes that are drawn into them. The y axis points down.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

// A colour in a bitmap: 0xAARRGGBB, premultiplied with alpha.
using Pixel = std::uint32_t;
inline Pixel PixelOf(Color color) {
  const float alpha = std::clamp(color.a, 0.f, 1.f);
  const auto part = [alpha](float value) { return Pixel(std::clamp(value, 0.f, 1.f) * alpha * 255 + 0.5f); };
  return Pixel(alpha * 255 + 0.5f) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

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

  void Put(const Bitmap& other, int x, int y);  // draws `other` over this picture
};

// Multiplies all channels by `by255` / 255. Two channels are multiplied at a time, since each product needs 16 bits.
inline Pixel Scaled(Pixel pixel, int by255) {
  const Pixel by = Pixel(by255 + (by255 >> 7));
  return ((pixel & 0xff00ff) * by >> 8 & 0xff00ff) | ((pixel >> 8 & 0xff00ff) * by & 0xff00ff00);
}

inline Pixel Over(Pixel above, Pixel below) {
  const int left = 255 - int(above >> 24);
  return left == 255 ? below : left == 0 ? above : above + Scaled(below, left);
}
Pixel Multiplied(Pixel pixel, Color by);

Bitmap Resized(const Bitmap& from, int width, int height);
// Resizes a picture with borders. Its corners and edges keep their width, if there is enough space.
Bitmap Stretched(const Bitmap& from, int width, int height, int left, int right, int top, int bottom);

struct Gradient {
  Color top, bottom;
  Gradient(Color both) : top(both), bottom(both) {}
  Gradient(Color top, Color bottom) : top(top), bottom(bottom) {}
  friend bool operator==(const Gradient&, const Gradient&) = default;
};

// Returns the distance from a point to the shape's edge; negative inside the shape. If the exact distance is unknown,
// returns a smaller one.
using Shape = std::function<float(Vec2)>;

struct Box {
  float x, y, width, height;
  Box Inset(float by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
  Box Moved(float dx, float dy) const { return {x + dx, y + dy, width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
};

// `soft`: width in pixels over which the edge fades out.
void FillRound(Bitmap& into, Box box, float radius, Gradient paint, float soft = 1);
void FillShape(Bitmap& into, Box around, const Shape& shape, Gradient paint, float soft = 1);

Shape CircleAt(Vec2 center, float radius);
Shape RingAt(Vec2 center, float radius, float thickness);
Shape PolygonOf(std::vector<Vec2> corners, float rounding = 0);
Shape LineOf(Vec2 from, Vec2 to, float thickness);
Shape AnyOf(std::vector<Shape> shapes);

// --- Files ---
// Reads PNG and JPEG. Returns an empty bitmap for damaged pictures, and for those with more than 4096 x 4096 pixels.
Bitmap ReadPicture(const std::string& bytes);
// Number of pixels according to the file's header. Check this number first, because a small file can contain a huge
// picture.
std::uint64_t PixelsOf(std::string_view bytes);
bool WritePng(const Bitmap& picture, const std::string& file);
