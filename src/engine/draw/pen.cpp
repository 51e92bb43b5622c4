#include "engine/draw/pen.h"

#include <cairo/cairo.h>

namespace {

constexpr float kDegree = std::numbers::pi_v<float> / 180;

std::shared_ptr<cairo_t> Open(Bitmap& into) {
  cairo_surface_t* const surface =
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(into.pixels.data()), CAIRO_FORMAT_ARGB32,
                                          into.width, into.height, into.width * int(sizeof(Pixel)));
  std::shared_ptr<cairo_t> cairo(cairo_create(surface), cairo_destroy);
  cairo_surface_destroy(surface);  // releases only this reference: the drawing context has its own
  cairo_set_line_cap(cairo.get(), CAIRO_LINE_CAP_ROUND);
  cairo_set_line_join(cairo.get(), CAIRO_LINE_JOIN_ROUND);
  return cairo;
}

// Sets the transformation for the next path.
void Place(cairo_t* cairo, const Matrix& m) {
  const cairo_matrix_t matrix{m.a, m.b, m.c, m.d, m.x, m.y};
  cairo_set_matrix(cairo, &matrix);
}

void AddStop(cairo_pattern_t* pattern, double at, Color c) {
  cairo_pattern_add_color_stop_rgba(pattern, at, c.r, c.g, c.b, c.a);
}

}  // namespace

Pen::Pen(Bitmap& into, Vec2 size, Fit fit) : cairo_(Open(into)) {
  const float w = float(into.width), h = float(into.height);
  place_.a = w / size.x, place_.d = h / size.y;
  if (fit == Fit::Whole) {
    place_.a = place_.d = std::min(place_.a, place_.d);
    place_.x = (w - size.x * place_.a) / 2, place_.y = (h - size.y * place_.d) / 2;
  }
}

Pen Pen::At(Vec2 corner, float scale, float turn) const {
  const float c = std::cos(turn * kDegree) * scale, s = std::sin(turn * kDegree) * scale;
  return {*this, place_ * Matrix{c, s, -s, c, corner.x, corner.y}};
}

// --- Paths ---

Pen& Pen::Oval(Vec2 middle, Vec2 radius, float turn) {
  cairo_t* const cairo = cairo_.get();
  const float c = std::cos(turn * kDegree), s = std::sin(turn * kDegree);
  Place(cairo, place_ * Matrix{c * radius.x, s * radius.x, -s * radius.y, c * radius.y, middle.x, middle.y});
  cairo_new_sub_path(cairo);
  cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
  cairo_close_path(cairo);
  return *this;
}

Pen& Pen::Block(Box box, float radius) {
  radius = std::min({radius, box.width / 2, box.height / 2});
  cairo_t* const cairo = cairo_.get();
  Place(cairo, place_);
  cairo_new_sub_path(cairo);
  const double left = box.x + radius, right = box.x + box.width - radius;
  const double top = box.y + radius, bottom = box.y + box.height - radius, quarter = std::numbers::pi / 2;
  cairo_arc(cairo, right, top, radius, -quarter, 0);
  cairo_arc(cairo, right, bottom, radius, 0, quarter);
  cairo_arc(cairo, left, bottom, radius, quarter, 2 * quarter);
  cairo_arc(cairo, left, top, radius, 2 * quarter, 3 * quarter);
  cairo_close_path(cairo);
  return *this;
}

Pen& Pen::Corners(std::initializer_list<Vec2> points) {
  Place(cairo_.get(), place_);
  cairo_new_sub_path(cairo_.get());
  for (const Vec2 point : points) cairo_line_to(cairo_.get(), point.x, point.y);
  cairo_close_path(cairo_.get());
  return *this;
}

void Pen::Smooth(std::span<const Vec2> points, bool closed) {
  const int count = int(points.size());
  const auto at = [&](int i) {
    return points[std::size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))];
  };
  cairo_t* const cairo = cairo_.get();
  Place(cairo, place_);
  cairo_new_sub_path(cairo);
  cairo_line_to(cairo, points[0].x, points[0].y);
  for (int i = 0; i < count - !closed; ++i) {
    const Vec2 to = at(i + 1), leave = at(i) + (to - at(i - 1)) / 6, reach = to - (at(i + 2) - at(i)) / 6;
    cairo_curve_to(cairo, leave.x, leave.y, reach.x, reach.y, to.x, to.y);
  }
  if (closed) cairo_close_path(cairo);
}

Pen& Pen::Blob(std::span<const Vec2> points) { return Smooth(points, true), *this; }
Pen& Pen::Curve(std::span<const Vec2> points) { return Smooth(points, false), *this; }

// --- Paint ---

void Pen::Paint(Gradient paint) {
  cairo_t* const cairo = cairo_.get();
  if (paint.top == paint.bottom) {
    const Color c = paint.top;
    cairo_set_source_rgba(cairo, c.r, c.g, c.b, c.a);
  } else {
    cairo_identity_matrix(cairo);
    double left, top, right, bottom;
    cairo_path_extents(cairo, &left, &top, &right, &bottom);
    cairo_pattern_t* const pattern = cairo_pattern_create_linear(0, top, 0, bottom);
    AddStop(pattern, 0, paint.top), AddStop(pattern, 1, paint.bottom);
    cairo_set_source(cairo, pattern);
    cairo_pattern_destroy(pattern);
  }
}

void Pen::Fill(Gradient paint) {
  Paint(paint);
  cairo_fill(cairo_.get());
}

void Pen::Line(Color color, float width) {
  Paint(color);
  cairo_identity_matrix(cairo_.get());
  cairo_set_line_width(cairo_.get(), width * std::sqrt(std::abs(place_.a * place_.d - place_.b * place_.c)));
  cairo_stroke(cairo_.get());
}

void Pen::Body(Gradient paint, Color edge, float width) {
  cairo_path_t* const path = (cairo_identity_matrix(cairo_.get()), cairo_copy_path(cairo_.get()));
  Line(edge, 2 * width);
  cairo_append_path(cairo_.get(), path);
  cairo_path_destroy(path);
  Fill(paint);
}

void Pen::Glow(Vec2 middle, float radius, Color color) {
  cairo_t* const cairo = cairo_.get();
  Place(cairo, place_);
  cairo_pattern_t* const pattern = cairo_pattern_create_radial(middle.x, middle.y, 0, middle.x, middle.y, radius);
  AddStop(pattern, 0, color), AddStop(pattern, 0.5, color.WithAlpha(color.a * 0.35f)),
      AddStop(pattern, 1, color.WithAlpha(0));
  cairo_set_source(cairo, pattern);
  cairo_pattern_destroy(pattern);
  cairo_new_path(cairo);
  cairo_rectangle(cairo, middle.x - radius, middle.y - radius, 2 * radius, 2 * radius);
  cairo_fill(cairo);
}

void Pen::Clip() {
  cairo_save(cairo_.get());
  cairo_clip(cairo_.get());
}
void Pen::Unclip() { cairo_restore(cairo_.get()); }
