#pragma once
// Basic geometry. The y axis points up, except in bitmaps (engine/draw).

#include <algorithm>
#include <cmath>
#include <numbers>

struct Vec2 {
  float x = 0, y = 0;
  friend constexpr bool operator==(Vec2, Vec2) = default;
  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float by) { return {a.x * by, a.y * by}; }
  friend constexpr Vec2 operator/(Vec2 a, float by) { return {a.x / by, a.y / by}; }
  constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr operator Vec2() const { return {x, y}; }
  friend constexpr bool operator==(const Vec3&, const Vec3&) = default;
  friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vec3 operator*(Vec3 a, float by) { return {a.x * by, a.y * by, a.z * by}; }
  constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend constexpr bool operator==(const Color&, const Color&) = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;  // x and y: the lower left corner
  friend constexpr bool operator==(const Rect&, const Rect&) = default;
  constexpr float Left() const { return x; }
  constexpr float Right() const { return x + width; }
  constexpr float Bottom() const { return y; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  constexpr bool Overlaps(const Rect& o) const {
    return o.x < x + width && x < o.x + o.width && o.y < y + height && y < o.y + o.height;
  }
};

// Converts positions from one coordinate system to another, with a rotation, a scale and a distance.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // (px, py) -> (a px + c py + x, b px + d py + y)
  constexpr Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  friend constexpr Matrix operator*(const Matrix& m, const Matrix& n) {  // the product applies n first, and then m
    return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b,       m.a * n.c + m.c * n.d,
            m.b * n.c + m.d * n.d, m.a * n.x + m.c * n.y + m.x, m.b * n.x + m.d * n.y + m.y};
  }
  Rect Box(const Rect& rect) const;  // the box around the transformed rectangle
  Matrix Inverse() const;            // if the matrix has no inverse, returns one that maps everything to 0
};

constexpr float Lerp(float from, float to, float t) { return from + (to - from) * t; }
constexpr Vec2 Lerp(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
constexpr Vec3 Lerp(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
constexpr Color Lerp(Color f, Color t, float by) {
  return {Lerp(f.r, t.r, by), Lerp(f.g, t.g, by), Lerp(f.b, t.b, by), Lerp(f.a, t.a, by)};
}
