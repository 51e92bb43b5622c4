#include "engine/draw/shapes.h"

#include <atomic>
#include <deque>

#include "engine/draw/rows.h"
#include "engine/draw/type.h"

namespace palette {

const Tone& ToneOf(std::uint32_t number) {
  static const Tone* const kTones[] = {&kBlue, &kRed, &kGreen, &kGold, &kPurple, &kTeal, &kPink};
  return *kTones[number % std::size(kTones)];
}

// The current colours of panels and bars: the "house colours". Earlier ones are never destroyed, since other threads
// may still draw with them.
namespace {
const std::pair<House, std::uint64_t> first;
std::atomic<const std::pair<House, std::uint64_t>*> house = &first;
}  // namespace
const House& TheHouse() { return house.load()->first; }
std::uint64_t HouseNumber() { return house.load()->second; }
void Furnish(const House& next) {
  static auto& all = *new std::deque<std::pair<House, std::uint64_t>>;
  const auto known = std::ranges::find(all, next, &std::pair<House, std::uint64_t>::first);
  house = known != all.end() ? &*known : &all.emplace_back(next, all.size() + 1);
}

}  // namespace palette

namespace shapes {

using namespace palette;

namespace {

Box All(const Bitmap& into) { return {0, 0, float(into.width), float(into.height)}; }

// The largest square in the picture's middle, for shapes that must not be stretched. Coordinates are from 0 to 1.
struct Square {
  float x, y, side;
  explicit Square(const Bitmap& into, float fill = 1) : side(float(std::min(into.width, into.height)) * fill) {
    x = (float(into.width) - side) / 2, y = (float(into.height) - side) / 2;
  }
  Vec2 At(float u, float v) const { return {x + u * side, y + v * side}; }
  Box Part(float u, float v, float width, float height) const {
    return {x + u * side, y + v * side, width * side, height * side};
  }
  std::vector<Vec2> Points(std::initializer_list<Vec2> points) const {
    std::vector<Vec2> result;
    for (Vec2 p : points) result.push_back(At(p.x, p.y));
    return result;
  }
};

// A figure with its shadow, a dark edge and a lighter body.
void Figure(Bitmap& into, const Square& square, const Shape& shape, const Tone& tone) {
  const float edge = square.side * 0.035f;
  const Box all = All(into);
  FillShape(
      into, all, [&](Vec2 at) { return shape({at.x, at.y - edge}) - edge * 1.2f; }, Color{0, 0, 0, 0.35f},
      std::max(1.f, edge * 2));
  FillShape(into, all, [&](Vec2 at) { return shape(at) - edge; }, tone.dark);
  FillShape(into, square.Part(0, 0.1f, 1, 0.8f), shape, {tone.light, tone.base});
}

}  // namespace

void Backdrop(Bitmap& into, const Tone* tone) {
  const House& house = TheHouse();
  const Color top = tone ? Lerp(house.dusk, tone->dark, 0.6f) : house.dusk, bottom = house.night;
  const float w = float(into.width), h = float(into.height);
  EachRow(0, into.height, into.width, [&](int y) {
    const float v = (float(y) + 0.5f) / h;
    for (int x = 0; x < into.width; ++x) {
      // A light shines from above the middle. Some noise hides the steps of the gradient.
      const float u = (float(x) + 0.5f) / w - 0.5f;
      const float away = std::sqrt(u * u * 1.6f + (v - 0.32f) * (v - 0.32f));
      const Color color = Lerp(top, bottom, std::clamp(away * 1.5f, 0.f, 1.f));
      const float noise = (float((x * 11 + y * 5 + (x ^ y) * 3) & 15) - 7.5f) / 16 / 255;
      into.Row(y)[x] = PixelOf({color.r + noise, color.g + noise, color.b + noise, 1});
    }
  });
}

void Panel(Bitmap& into, float scale) {
  const float radius = std::min(28 * scale, float(std::min(into.width, into.height)) / 4),
              edge = std::max(1.f, 3 * scale);
  const Box box = All(into);
  FillRound(into, box, radius, TheHouse().panelEdge);
  FillRound(into, box.Inset(edge), radius - edge, TheHouse().panel);
  Box shine = box.Inset(edge * 2);
  shine.height = std::min(shine.height, 60 * scale);
  FillRound(into, shine, radius - 2 * edge, {Color{1, 1, 1, 0.10f}, Color{1, 1, 1, 0}});
}

void Well(Bitmap& into, float scale) {
  const float radius = std::min(16 * scale, float(into.height) / 2), edge = std::max(1.f, 2 * scale);
  FillRound(into, All(into), radius, {Darker(TheHouse().well, 0.4f), TheHouse().own.base});
  FillRound(into, All(into).Inset(edge), radius - edge, {TheHouse().well, Lighter(TheHouse().well, 0.07f)});
}

void Plate(Bitmap& into, float scale) {
  const float radius = std::min(14 * scale, float(into.height) / 2);
  FillRound(into, All(into), radius, {Rgb(0xffffff, 0.13f), Rgb(0xffffff, 0.07f)});
}

void Ribbon(Bitmap& into, float scale) {
  const Box box = All(into);
  const float radius = std::min(20 * scale, box.height / 2), edge = std::max(1.f, 3 * scale);
  FillRound(into, box, radius, {kGold.light, kGold.dark});
  FillRound(into, box.Inset(edge), radius - edge, TheHouse().ribbon);
}

void Pill(Bitmap& into, float scale, const Tone& tone) {
  const float edge = std::max(1.f, 2 * scale), lip = std::clamp(float(into.height) * 0.07f, 1.f, 7 * scale);
  Box box = All(into);
  const float radius = std::min(float(into.height) * 0.34f, 30 * scale);
  FillRound(into, box.Moved(0, lip / 2).Inset(edge / 2), radius, Color{0, 0, 0, 0.35f}, edge * 2);
  box.height -= lip / 2;
  FillRound(into, box, radius, Darker(tone.dark, 0.25f));
  box = box.Inset(edge);
  FillRound(into, box, radius - edge, tone.dark);
  box.height -= lip;
  FillRound(into, box, radius - edge, {tone.light, tone.base});
  box = box.Inset(edge * 1.5f);
  FillRound(into, box, radius - edge * 2.5f, {Lerp(tone.light, tone.base, 0.45f), tone.base});
  box = box.Inset(edge);
  box.height *= 0.42f;
  FillRound(into, box, std::min(radius - edge * 3, box.height / 2), {Color{1, 1, 1, 0.34f}, Color{1, 1, 1, 0.08f}});
}

void Bar(Bitmap& into, float scale, const Tone& tone) {
  const float inset = std::max(1.f, 3 * scale);
  Box box = All(into).Inset(inset);
  FillRound(into, box, box.height / 2, {tone.light, tone.base});
  box = box.Inset(inset * 0.7f);
  box.height *= 0.4f;
  FillRound(into, box, box.height / 2, Color{1, 1, 1, 0.35f});
}

void Knob(Bitmap& into, float scale, const Tone& tone) {
  const Square square(into, 0.96f);
  const float edge = std::max(1.f, square.side * 0.04f);
  const Vec2 middle = square.At(0.5f, 0.5f);
  const float radius = square.side / 2;
  FillShape(into, All(into), CircleAt({middle.x, middle.y + edge * 0.5f}, radius), Darker(tone.dark, 0.35f), 1 + scale);
  FillShape(into, square.Part(0, 0, 1, 1), CircleAt(middle, radius - edge), {tone.light, tone.dark});
  FillShape(into, square.Part(0.1f, 0.1f, 0.8f, 0.8f), CircleAt(middle, radius - edge * 2.4f),
            {Lerp(tone.light, tone.base, 0.4f), tone.base});
  FillRound(into, square.Part(0.2f, 0.11f, 0.6f, 0.32f), square.side * 0.16f,
            {Color{1, 1, 1, 0.38f}, Color{1, 1, 1, 0.05f}});
}

void Coin(Bitmap& into) {
  const Square square(into, 0.94f);
  const Vec2 middle = square.At(0.5f, 0.5f);
  const float r = square.side / 2;
  const Box all = All(into);
  FillShape(into, all, CircleAt({middle.x, middle.y + r * 0.05f}, r), kGold.dark, 1.5f);
  FillShape(into, square.Part(0, 0, 1, 1), CircleAt(middle, r * 0.95f), {Rgb(0xfff3b0), Rgb(0xf0a012)});
  FillShape(into, square.Part(0, 0, 1, 1), CircleAt(middle, r * 0.74f), {Rgb(0xe58a0a), Rgb(0xffd75a)});
  FillShape(into, square.Part(0.1f, 0.1f, 0.8f, 0.8f), CircleAt(middle, r * 0.68f), {Rgb(0xffd24a), Rgb(0xf5a81c)});
  std::vector<Vec2> star;
  for (int i = 0; i < 10; ++i) {
    const float angle = float(i) * std::numbers::pi_v<float> / 5, reach = r * (i % 2 ? 0.2f : 0.46f);
    star.push_back({middle.x + std::sin(angle) * reach, middle.y - std::cos(angle) * reach});
  }
  FillShape(into, all, PolygonOf(star, r * 0.03f), {Rgb(0xfffbe0), Rgb(0xffe27a)});
}

void Gem(Bitmap& into, const Tone& tone) {
  const Square s(into, 0.92f);
  const auto part = [&](std::initializer_list<Vec2> points, Color color) {
    FillShape(into, s.Part(0, 0, 1, 1), PolygonOf(s.Points(points)), color);
  };
  Figure(into, s, PolygonOf(s.Points({{0.24f, 0.16f}, {0.76f, 0.16f}, {0.97f, 0.42f}, {0.5f, 0.9f}, {0.03f, 0.42f}})),
         tone);
  part({{0.24f, 0.16f}, {0.36f, 0.42f}, {0.03f, 0.42f}}, Lerp(tone.light, tone.base, 0.35f));
  part({{0.24f, 0.16f}, {0.5f, 0.16f}, {0.36f, 0.42f}}, Lighter(tone.light, 0.55f));
  part({{0.5f, 0.16f}, {0.64f, 0.42f}, {0.36f, 0.42f}}, Lighter(tone.light, 0.2f));
  part({{0.5f, 0.16f}, {0.76f, 0.16f}, {0.64f, 0.42f}}, tone.light);
  part({{0.76f, 0.16f}, {0.97f, 0.42f}, {0.64f, 0.42f}}, tone.base);
  part({{0.03f, 0.42f}, {0.36f, 0.42f}, {0.5f, 0.9f}}, tone.base);
  part({{0.36f, 0.42f}, {0.64f, 0.42f}, {0.5f, 0.9f}}, Lerp(tone.light, tone.base, 0.5f));
  part({{0.64f, 0.42f}, {0.97f, 0.42f}, {0.5f, 0.9f}}, Lerp(tone.base, tone.dark, 0.5f));
}

void Star(Bitmap& into, const Tone& tone) {
  const Square s(into, 0.92f);
  std::vector<Vec2> points;
  for (int i = 0; i < 10; ++i) {
    const float angle = float(i) * std::numbers::pi_v<float> / 5, reach = i % 2 ? 0.22f : 0.43f;
    points.push_back(s.At(0.5f + std::sin(angle) * reach, 0.53f - std::cos(angle) * reach));
  }
  Figure(into, s, PolygonOf(points, s.side * 0.045f), tone);
}

void Heart(Bitmap& into, const Tone& tone) {
  const Square s(into, 0.92f);
  const float r = s.side * 0.22f;
  Figure(into, s,
         AnyOf({CircleAt(s.At(0.3f, 0.36f), r), CircleAt(s.At(0.7f, 0.36f), r),
                PolygonOf(s.Points({{0.5f, 0.36f}, {0.86f, 0.5f}, {0.5f, 0.88f}, {0.14f, 0.5f}}), s.side * 0.01f)}),
         tone);
}

void Gift(Bitmap& into, const Tone& tone) {
  const Square s(into, 0.92f);
  const auto box = [&](float u, float v, float w, float h) {
    return PolygonOf(s.Points({{u, v}, {u + w, v}, {u + w, v + h}, {u, v + h}}), s.side * 0.03f);
  };
  Figure(into, s, AnyOf({box(0.14f, 0.5f, 0.72f, 0.4f), box(0.08f, 0.34f, 0.84f, 0.14f)}), tone);
  const Gradient band{kGold.light, kGold.base};
  FillShape(into, s.Part(0.4f, 0.3f, 0.2f, 0.64f), box(0.45f, 0.33f, 0.1f, 0.58f), band);
  FillShape(into, s.Part(0.1f, 0, 0.8f, 0.4f),
            AnyOf({RingAt(s.At(0.37f, 0.22f), s.side * 0.1f, s.side * 0.07f),
                   RingAt(s.At(0.63f, 0.22f), s.side * 0.1f, s.side * 0.07f)}),
            band);
}

void Egg(Bitmap& into, const Tone& tone) {
  constexpr int kCorners = 40;
  const Square s(into, 0.94f);
  std::vector<Vec2> rim;
  for (int i = 0; i < kCorners; ++i) {
    const float turn = 2 * std::numbers::pi_v<float> * float(i) / kCorners;
    rim.push_back(s.At(0.5f + 0.31f * std::sin(turn) * (1 - 0.16f * std::cos(turn)), 0.5f - 0.39f * std::cos(turn)));
  }
  Figure(into, s, PolygonOf(std::move(rim)), tone);
  FillShape(into, All(into),
            AnyOf({CircleAt(s.At(0.6f, 0.5f), s.side * 0.07f), CircleAt(s.At(0.4f, 0.66f), s.side * 0.08f),
                   CircleAt(s.At(0.62f, 0.74f), s.side * 0.05f)}),
            tone.dark.WithAlpha(0.35f));
  FillShape(into, All(into), LineOf(s.At(0.35f, 0.4f), s.At(0.41f, 0.27f), s.side * 0.07f), Color{1, 1, 1, 0.7f},
            s.side * 0.03f);
}

void Wheel(Bitmap& into, int sectors) {
  constexpr int kSteps = 24;  // number of points on the arc of a sector
  const Square s(into, 0.96f);
  sectors = std::clamp(sectors, 1, 24);
  const auto rimAt = [&](float sector, float far) {
    const float turn = 2 * std::numbers::pi_v<float> * sector / float(sectors);
    return s.At(0.5f + far * std::sin(turn), 0.5f - far * std::cos(turn));
  };
  for (int i = 0; i < sectors; ++i) {
    std::vector<Vec2> corners;
    if (sectors > 1) corners.push_back(s.At(0.5f, 0.5f));
    for (int step = 0; step <= kSteps; ++step) corners.push_back(rimAt(float(i) - 0.5f + float(step) / kSteps, 0.46f));
    const Tone& tone = ToneOf(std::uint32_t(i));
    FillShape(into, All(into), PolygonOf(std::move(corners)), {tone.base, tone.dark});
  }
  FillShape(into, All(into), RingAt(s.At(0.5f, 0.5f), s.side * 0.455f, s.side * 0.06f), {kGold.light, kGold.base});
  for (int i = 0; i < 2 * sectors; ++i)
    FillShape(into, All(into), CircleAt(rimAt(float(i) / 2, 0.455f), s.side * 0.014f), Rgb(0xffffff));
}

void Lock(Bitmap& into, const Tone& tone) {
  const Square s(into, 0.9f);
  FillShape(into, s.Part(0, 0, 1, 0.55f), RingAt(s.At(0.5f, 0.34f), s.side * 0.2f, s.side * 0.1f),
            {Rgb(0xffffff), Rgb(0xa9a3c4)});
  Figure(into, s, PolygonOf(s.Points({{0.24f, 0.48f}, {0.76f, 0.48f}, {0.76f, 0.86f}, {0.24f, 0.86f}}), s.side * 0.05f),
         tone);
  FillShape(into, All(into),
            AnyOf({CircleAt(s.At(0.5f, 0.62f), s.side * 0.06f),
                   LineOf(s.At(0.5f, 0.62f), s.At(0.5f, 0.76f), s.side * 0.06f)}),
            tone.dark);
}

void Crown(Bitmap& into, const Tone& tone, bool hasJewels) {
  const Square s(into, 0.92f);
  Figure(
      into, s,
      PolygonOf(
          s.Points(
              {{0.12f, 0.3f}, {0.32f, 0.5f}, {0.5f, 0.18f}, {0.68f, 0.5f}, {0.88f, 0.3f}, {0.8f, 0.8f}, {0.2f, 0.8f}}),
          s.side * 0.03f),
      tone);
  if (!hasJewels) return;
  for (float u : {0.32f, 0.5f, 0.68f})
    FillShape(into, All(into), CircleAt(s.At(u, 0.68f), s.side * 0.05f), {kRed.light, kRed.base});
}

void Person(Bitmap& into, const Tone& tone) {
  const Square s(into);
  const Shape frame = CircleAt(s.At(0.5f, 0.5f), s.side * 0.49f);
  const Box all = s.Part(0, 0, 1, 1);
  FillShape(into, all, frame, {kGold.light, kGold.dark});
  const Shape inner = CircleAt(s.At(0.5f, 0.5f), s.side * 0.45f);
  FillShape(into, all, inner, {tone.light, tone.dark});
  const Shape body = AnyOf({CircleAt(s.At(0.5f, 0.4f), s.side * 0.16f), CircleAt(s.At(0.5f, 0.92f), s.side * 0.32f)});
  FillShape(into, all, [&](Vec2 at) { return std::max(body(at), inner(at)); }, {Rgb(0xfff4e2), Rgb(0xe9d5ff)});
}

namespace {

// Draws a sign in one colour, with a soft shadow below it.
void Sign(Bitmap& into, const Shape& shape, Color color) {
  const float down = float(std::min(into.width, into.height)) * 0.03f;
  FillShape(
      into, All(into), [&](Vec2 at) { return shape({at.x, at.y - down}) - down; }, Color{0, 0, 0, 0.35f * color.a},
      1 + down * 2);
  FillShape(into, All(into), shape, {color, Darker(color, 0.08f)});
}

}  // namespace

void Cross(Bitmap& into, Color color) {
  const Square s(into);
  Sign(into,
       AnyOf({LineOf(s.At(0.3f, 0.3f), s.At(0.7f, 0.7f), s.side * 0.13f),
              LineOf(s.At(0.7f, 0.3f), s.At(0.3f, 0.7f), s.side * 0.13f)}),
       color);
}
void Check(Bitmap& into, Color color) {
  const Square s(into);
  Sign(into,
       AnyOf({LineOf(s.At(0.24f, 0.52f), s.At(0.43f, 0.71f), s.side * 0.14f),
              LineOf(s.At(0.43f, 0.71f), s.At(0.77f, 0.3f), s.side * 0.14f)}),
       color);
}
void Plus(Bitmap& into, Color color) {
  const Square s(into);
  Sign(into,
       AnyOf({LineOf(s.At(0.27f, 0.5f), s.At(0.73f, 0.5f), s.side * 0.14f),
              LineOf(s.At(0.5f, 0.27f), s.At(0.5f, 0.73f), s.side * 0.14f)}),
       color);
}

void Gear(Bitmap& into, Color color) {
  const Square s(into);
  std::vector<Shape> parts{RingAt(s.At(0.5f, 0.5f), s.side * 0.18f, s.side * 0.12f)};
  for (int i = 0; i < 8; ++i) {
    const float angle = float(i) * std::numbers::pi_v<float> / 4, x = std::cos(angle), y = std::sin(angle);
    parts.push_back(
        LineOf(s.At(0.5f + x * 0.23f, 0.5f + y * 0.23f), s.At(0.5f + x * 0.29f, 0.5f + y * 0.29f), s.side * 0.11f));
  }
  Sign(into, AnyOf(std::move(parts)), color);
}
void Letter(Bitmap& into, Color color) {
  const Square s(into);
  Sign(into, PolygonOf(s.Points({{0.25f, 0.33f}, {0.75f, 0.33f}, {0.75f, 0.68f}, {0.25f, 0.68f}}), s.side * 0.03f),
       color);
  FillShape(into, All(into),
            AnyOf({LineOf(s.At(0.26f, 0.35f), s.At(0.5f, 0.54f), s.side * 0.04f),
                   LineOf(s.At(0.74f, 0.35f), s.At(0.5f, 0.54f), s.side * 0.04f)}),
            Darker(color, 0.45f));
}

void Arrow(Bitmap& into, Way way, Color color) {
  const Square s(into);
  const auto at = [&](float along, float across) {
    switch (way) {
      case Way::Left:
        return s.At(1 - along, across);
      case Way::Right:
        return s.At(along, across);
      case Way::Up:
        return s.At(across, 1 - along);
      default:
        return s.At(across, along);
    }
  };
  Sign(into,
       AnyOf({LineOf(at(0.4f, 0.25f), at(0.65f, 0.5f), s.side * 0.14f),
              LineOf(at(0.65f, 0.5f), at(0.4f, 0.75f), s.side * 0.14f)}),
       color);
}

void Letters(Bitmap& into, std::string_view text, float part, Color color) {
  const Vec2 room{float(into.width), float(into.height)};
  TextStyle style{.size = 100, .bold = true, .markup = false, .wrap = false, .overflow = true};
  const Vec2 taken = BreakText(room, text, style).size;
  if (taken.x <= 0) return;
  style.size = std::max(6, int(std::min(room.y * part, room.x * 0.8f * 100 / taken.x)));
  TextLook look;
  look.fill = {color, Darker(color, 0.06f)};
  look.outline = Color{0, 0, 0, 0.45f}, look.outlineWidth = float(style.size) * 0.05f;
  const Bitmap drawn = DrawText(BreakText(room, text, style), look, 1).picture;
  // Finds the visible part of the letters, to centre it without the empty space around it.
  int top = drawn.height, bottom = 0, left = drawn.width, right = 0;
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      if (drawn.Row(y)[x] >> 24 > 100) {
        top = std::min(top, y), bottom = std::max(bottom, y + 1);
        left = std::min(left, x), right = std::max(right, x + 1);
      }
  into.Put(drawn, (into.width - left - right) / 2, (into.height - top - bottom) / 2);
}

void Question(Bitmap& into, Color color) { Letters(into, "?", 0.72f, color); }
void Pencil(Bitmap& into, Color color) { Letters(into, "✎", 0.66f, color); }

void Tile(Bitmap& into, float scale, const Tone& tone, std::string_view letters) {
  const float radius = float(std::min(into.width, into.height)) * 0.18f, edge = std::max(1.5f, 4 * scale);
  Box box = All(into).Inset(1);
  FillRound(into, box, radius, {Lighter(tone.light, 0.5f), tone.dark});
  box = box.Inset(edge);
  FillRound(into, box, radius - edge, {Lerp(tone.light, tone.base, 0.5f), Lerp(tone.base, tone.dark, 0.6f)});
  box.height *= 0.45f;
  FillRound(into, box.Inset(edge / 2), radius - edge * 1.5f, {Color{1, 1, 1, 0.28f}, Color{1, 1, 1, 0.04f}});
  if (!letters.empty()) Letters(into, letters, letters.size() < 3 ? 0.6f : 0.42f, kText);
}

void Frame(Bitmap& into, float scale, const Tone& tone) {
  Tile(into, scale, tone, {});
  const float side = float(std::min(into.width, into.height));
  FillRound(into, All(into).Inset(side * 0.08f), side * 0.12f, {palette::kDusk, palette::kNight});
}

}  // namespace shapes
