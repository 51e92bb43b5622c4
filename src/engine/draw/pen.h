#pragma once
// Draws curves. First build a path, then fill it or draw it as a line. 0,0 is the upper left corner.
//
//   pen.Oval({50, 50}, {30, 20}).Body(palette::kPink);

#include <span>

#include "engine/draw/palette.h"

typedef struct _cairo cairo_t;

class Pen {
 public:
  // How a drawing fits into the picture. Whole: it keeps its proportions, and is centred. Fill: it is stretched.
  enum class Fit { Whole, Fill };
  Pen(Bitmap& into, Vec2 size, Fit fit = Fit::Whole);  // the picture must outlive the pen
  // returns a pen for a part of the drawing, with coordinates that begin at `corner`; `turn`: in degrees
  Pen At(Vec2 corner, float scale, float turn = 0) const;

  Pen& Oval(Vec2 middle, Vec2 radius, float turn = 0);
  Pen& Disc(Vec2 middle, float radius) { return Oval(middle, {radius, radius}); }
  Pen& Block(Box box, float radius = 0);
  Pen& Corners(std::initializer_list<Vec2> points);  // a polygon with these corners
  Pen& Blob(std::span<const Vec2> points);           // a smooth closed curve through these points
  Pen& Blob(std::initializer_list<Vec2> points) { return Blob(std::span(points.begin(), points.size())); }
  Pen& Curve(std::span<const Vec2> points);  // a smooth open curve through these points
  Pen& Curve(std::initializer_list<Vec2> points) { return Curve(std::span(points.begin(), points.size())); }

  void Fill(Gradient paint);  // `paint`: from the top of the path to its bottom
  void Line(Color color, float width);
  void Body(Gradient paint, Color edge, float width = kEdge);  // fills the path, and draws a line around it
  void Body(const palette::Tone& tone, float width = kEdge) { Body({tone.light, tone.base}, tone.dark, width); }
  void Glow(Vec2 middle, float radius, Color color);  // draws a light that fades out towards its rim

  // Until Unclip, drawing is limited to the inside of the path.
  void Clip();
  void Unclip();

  static constexpr float kEdge = 3;

 private:
  Pen(const Pen& other, Matrix place) : cairo_(other.cairo_), place_(place) {}
  void Smooth(std::span<const Vec2> points, bool closed);
  void Paint(Gradient paint);

  std::shared_ptr<cairo_t> cairo_;
  Matrix place_;
};
