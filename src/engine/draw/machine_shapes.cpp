#include "engine/draw/shapes.h"

#include "engine/draw/rows.h"

namespace shapes {

using namespace palette;

namespace {

Box All(const Bitmap& into) { return {0, 0, float(into.width), float(into.height)}; }

// A circle in the middle of the picture. Positions and lengths are in fractions of its radius; y points down.
struct Round {
  Vec2 middle;
  float radius;
  explicit Round(const Bitmap& into, float fill = 1)
      : middle{float(into.width) / 2, float(into.height) / 2},
        radius(float(std::min(into.width, into.height)) / 2 * fill) {}
  Vec2 At(float x, float y) const { return {middle.x + x * radius, middle.y + y * radius}; }
  Box Part(float x, float y, float width, float height) const {
    const Vec2 corner = At(x, y);
    return {corner.x, corner.y, width * radius, height * radius};
  }
  Box Disc(float part) const { return Part(-part, -part, 2 * part, 2 * part); }
  Shape Circle(float part, float x = 0, float y = 0) const { return CircleAt(At(x, y), part * radius); }
};

Vec2 Product(Vec2 a, Vec2 b) { return {a.x * b.x - a.y * b.y, a.x * b.y + a.y * b.x}; }

// Noise that hides the steps of wide gradients.
float Dither(int x, int y) { return (float((x * 11 + y * 5 + (x ^ y) * 3) & 15) - 7.5f) / 16 / 255; }

}  // namespace

void Stage(Bitmap& into) {
  constexpr Color kLight = Rgb(0x7a3cc8), kMiddle = Rgb(0x3c1878), kDark = Rgb(0x14082e);
  constexpr float kLampY = -0.1f, kBeams = 9;
  for (int y = 0; y < into.height; ++y) {
    const float v = (float(y) + 0.5f) / float(into.height);
    for (int x = 0; x < into.width; ++x) {
      const float u = ((float(x) + 0.5f) / float(into.width) - 0.5f) * float(into.width) / float(into.height);
      const float angle = std::atan2(u, v - kLampY), away = std::hypot(u, v - kLampY);
      const float beam = 0.5f + 0.5f * std::cos(angle * kBeams * 4), fade = std::clamp(1.15f - away, 0.f, 1.f);
      Color color = Lerp(kDark, kMiddle, std::clamp(1.3f - away * 1.2f, 0.f, 1.f));
      color = Lerp(color, kLight, fade * fade * (0.16f + 0.2f * beam));
      const float noise = Dither(x, y);
      into.Row(y)[x] = PixelOf({color.r + noise, color.g + noise, color.b + noise, 1});
    }
  }
}

void Strip(Bitmap& into, float scale, bool isTop) {
  const float line = std::max(2.f, 4 * scale);
  const Box all = All(into);
  FillRound(into, all, 0, TheHouse().bar);
  const Box edge = {0, isTop ? all.height - line : 0, all.width, line};
  FillRound(into, edge, 0, TheHouse().barEdge);
  FillRound(into, {0, isTop ? edge.y - line / 2 : line, all.width, line / 2}, 0, TheHouse().night);
}

void Bezel(Bitmap& into, float scale) {
  const float unit = std::max(scale, 0.2f), radius = 34 * unit;
  const Box all = All(into);
  FillRound(into, all, radius, {kGold.light, kGold.dark});
  FillRound(into, all.Inset(4 * unit), radius - 4 * unit, {Rgb(0xa5268a), Rgb(0x5c1470)});
  FillRound(into, all.Inset(19 * unit), radius - 17 * unit, {kGold.dark, kGold.light});
  FillRound(into, all.Inset(23 * unit), radius - 21 * unit, Rgb(0x0d0420));
  // Lamps along the middle of the rim, every other one brighter.
  const Box path = all.Inset(11.5f * unit);
  const int across = std::max(2, int(path.width / (36 * unit))), down = std::max(2, int(path.height / (36 * unit)));
  int number = 0;
  const auto lamp = [&](float x, float y) {
    const bool isBright = number++ % 2 == 0;
    const Box around = {x - 10 * unit, y - 10 * unit, 20 * unit, 20 * unit};
    if (isBright) FillShape(into, around, CircleAt({x, y}, 4 * unit), kTitle.WithAlpha(0.55f), 8 * unit);
    FillShape(into, around, CircleAt({x, y}, 3.6f * unit), isBright ? Rgb(0xfffbe0) : Rgb(0xffb84a));
  };
  const float corner = 6 * unit;
  for (int i = 0; i <= across; ++i) {
    const float x = path.x + corner + (path.width - 2 * corner) * float(i) / float(across);
    const float bend = i == 0 || i == across ? corner * 0.6f : 0;
    lamp(x, path.y + bend);
    lamp(x, path.y + path.height - bend);
  }
  for (int i = 1; i < down; ++i) {
    const float y = path.y + path.height * float(i) / float(down);
    lamp(path.x, y);
    lamp(path.x + path.width, y);
  }
}

void ReelBed(Bitmap& into, float scale, int reels) {
  constexpr Color kEdge = Rgb(0x150730), kCenter = Rgb(0x46267f), kGap = Rgb(0x0d0420), kRim = Rgb(0x8a5bd0);
  const float width = float(into.width) / float(std::max(1, reels)), gap = std::max(1.f, 2.5f * scale);
  for (int y = 0; y < into.height; ++y) {
    // `v` is 1 at the top and at the bottom of a reel, and 0 in its middle. Both ends are darker, as on a drum.
    const float v = std::abs((float(y) + 0.5f) / float(into.height) * 2 - 1);
    const Color body = Lerp(kCenter, kEdge, v * v);
    for (int x = 0; x < into.width; ++x) {
      const float in = std::fmod(float(x) + 0.5f, width), side = std::min(in, width - in);
      const Color color = side < gap / 2 ? kGap : side < gap ? Lerp(kRim, kEdge, 0.4f + 0.6f * v) : body;
      const float noise = Dither(x, y);
      into.Row(y)[x] = PixelOf({color.r + noise, color.g + noise, color.b + noise, 1});
    }
  }
}

void Meter(Bitmap& into, float scale, const Tone& wanted) {
  const Tone& tone = &wanted == &kPurple ? TheHouse().own : wanted;
  const Gradient& deep = TheHouse().meter;
  const Box all = All(into);
  const float radius = std::min(20 * scale, all.height / 2), edge = std::max(1.5f, 3.5f * scale);
  FillRound(into, all, radius, {tone.light, tone.dark});
  FillRound(into, all.Inset(edge), radius - edge, Darker(deep.top, 0.4f));
  FillRound(into, all.Inset(edge * 1.5f), radius - edge * 1.5f,
            {Lerp(deep.top, tone.dark, 0.12f), Lerp(deep.bottom, tone.dark, 0.3f)});
}

void WinFrame(Bitmap& into, float scale) {
  const float glow = 7 * scale, line = 6 * scale, radius = 20 * scale;
  const Box all = All(into);
  const Vec2 middle = all.Center(), half = {all.width / 2 - glow - radius, all.height / 2 - glow - radius};
  const Shape edge = [=](Vec2 at) {
    const Vec2 out = {std::abs(at.x - middle.x) - half.x, std::abs(at.y - middle.y) - half.y};
    const float away = std::hypot(std::max(out.x, 0.f), std::max(out.y, 0.f)) + std::min(std::max(out.x, out.y), 0.f);
    return std::abs(away - radius) - line / 2;
  };
  FillShape(into, all, edge, kGold.base.WithAlpha(0.6f), glow * 2);
  FillShape(into, all, edge, {Rgb(0xfffbe0), kGold.base});
}

void Dial(Bitmap& into, const Tone& tone) {
  const Round r(into, 0.97f);
  FillShape(into, All(into), r.Circle(0.95f, 0, 0.04f), Color{0, 0, 0, 0.45f}, r.radius * 0.05f);
  FillShape(into, r.Disc(1), r.Circle(0.96f), {Rgb(0xfff3b0), Rgb(0xa8590c)});
  FillShape(into, r.Disc(0.9f), r.Circle(0.88f), {Darker(tone.dark, 0.55f), Darker(tone.dark, 0.3f)});
  FillShape(into, r.Disc(0.85f), r.Circle(0.83f), {tone.light, tone.dark});
  FillShape(into, r.Disc(0.8f), r.Circle(0.77f, 0, -0.01f), {Lerp(tone.light, tone.base, 0.45f), tone.base});
  FillRound(into, r.Part(-0.5f, -0.7f, 1, 0.5f), r.radius * 0.25f, {Color{1, 1, 1, 0.4f}, Color{1, 1, 1, 0.02f}},
            r.radius * 0.05f);
}

void Socket(Bitmap& into) {
  const Round r(into, 0.97f);
  FillShape(into, r.Disc(1), r.Circle(0.96f), {Rgb(0x8a84a0), Rgb(0x4b465e)});
  FillShape(into, r.Disc(0.86f), r.Circle(0.84f), {Rgb(0x0b0912), Rgb(0x2c2839)});
}

// Draws rays of light. Calculates only one quarter, and mirrors it.
void Rays(Bitmap& into, const Tone& tone) {
  const Round r(into);
  EachRow(0, (into.height + 1) / 2, into.width / 2, [&](int y) {
    for (int x = 0; x < (into.width + 1) / 2; ++x) {
      const Vec2 from{(float(x) + 0.5f - r.middle.x) / r.radius, (float(y) + 0.5f - r.middle.y) / r.radius};
      const float away = from.Length(), fade = 1 - away;
      if (fade <= 0) continue;
      // Draws 14 beams. The brightness is the cosine of 14 times the angle, calculated as a complex 14th power.
      const Vec2 way2 = Product(from, from) / std::max(away * away, 1e-8f), way4 = Product(way2, way2);
      const Vec2 way14 = Product(Product(Product(way4, way4), way4), way2);
      const float beam = std::clamp(0.5f + 2.5f * way14.x, 0.f, 1.f);
      const Pixel pixel = PixelOf(Lerp(tone.base, tone.light, fade).WithAlpha(fade * (0.25f + 0.6f * beam)));
      for (const int row : {y, into.height - 1 - y}) into.Row(row)[x] = into.Row(row)[into.width - 1 - x] = pixel;
    }
  });
}

void Chevrons(Bitmap& into, int count, Color color) {
  const Round r(into);
  const float step = 0.42f, thick = r.radius * 0.2f;
  for (int i = 0; i < count; ++i) {
    const float x = (float(i) - float(count - 1) / 2) * step - 0.14f;
    FillShape(
        into, All(into),
        AnyOf({LineOf(r.At(x, -0.42f), r.At(x + 0.3f, 0), thick), LineOf(r.At(x + 0.3f, 0), r.At(x, 0.42f), thick)}),
        {color, Darker(color, 0.12f)});
  }
}

void Robot(Bitmap& into, const Tone& tone, bool isAwake) {
  const Round r(into, 0.94f);
  const Box all = All(into);
  const float line = r.radius * 0.1f;
  FillShape(into, all, LineOf(r.At(0, -0.6f), r.At(0, -0.85f), line), {kGold.light, kGold.base});
  FillShape(into, all, r.Circle(0.13f, 0, -0.85f), isAwake ? kGreen.light : kGrey.base);
  FillRound(into, r.Part(-0.95f, -0.2f, 1.9f, 0.5f), r.radius * 0.2f, {kGold.light, kGold.dark});
  FillRound(into, r.Part(-0.8f, -0.62f, 1.6f, 1.4f), r.radius * 0.4f, Darker(tone.dark, 0.3f));
  FillRound(into, r.Part(-0.74f, -0.57f, 1.48f, 1.28f), r.radius * 0.36f, {tone.light, tone.base});
  FillRound(into, r.Part(-0.56f, -0.32f, 1.12f, 0.78f), r.radius * 0.26f, Rgb(0x14082e));
  for (const float x : {-0.26f, 0.26f}) {
    if (isAwake)
      FillShape(into, all, r.Circle(0.12f, x, -0.02f), kTeal.light);
    else
      FillShape(into, all, LineOf(r.At(x - 0.12f, 0), r.At(x + 0.12f, 0), line * 0.7f), kTeal.light);
  }
  FillShape(into, all, LineOf(r.At(-0.14f, 0.27f), r.At(0.14f, 0.27f), line * 0.6f), kTeal.light);
}

void Pig(Bitmap& into, const Tone& tone) {
  const Round r(into, 0.94f);
  const Box all = All(into);
  for (const float x : {-0.52f, 0.52f})
    FillShape(into, all,
              PolygonOf({r.At(x * 1.5f, -0.86f), r.At(x * 1.45f, -0.3f), r.At(x * 0.5f, -0.62f)}, r.radius * 0.06f),
              {tone.base, tone.dark});
  FillShape(into, all, r.Circle(0.8f, 0, 0.06f), tone.dark);
  FillShape(into, r.Disc(0.9f), r.Circle(0.74f, 0, 0.06f), {tone.light, tone.base});
  for (const float x : {-0.3f, 0.3f}) FillShape(into, all, r.Circle(0.09f, x, -0.14f), kInk);
  FillRound(into, r.Part(-0.34f, 0.08f, 0.68f, 0.46f), r.radius * 0.22f, tone.dark);
  FillRound(into, r.Part(-0.3f, 0.11f, 0.6f, 0.39f), r.radius * 0.19f, {Lighter(tone.light, 0.3f), tone.light});
  for (const float x : {-0.12f, 0.12f}) FillShape(into, all, r.Circle(0.06f, x, 0.3f), tone.dark);
}

}  // namespace shapes
