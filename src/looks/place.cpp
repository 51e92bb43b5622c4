// Draws a machine's scenery: the sky, the weather, the land in three layers, and the figures on it.

#include "looks/drawings.h"
#include "looks/fill.h"

namespace {

constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);
// Width of the scenery in units of the interface; on wider screens, it is continued by its mirror image.
constexpr float kWidth = 720;
// Factors for the width of the figures' outlines: distant figures have thinner ones.
constexpr float kFarEdge = 0.6f, kNearEdge = 0.8f, kFrontEdge = 0.9f;

struct Place {
  Bitmap& into;
  const Scenery& scene;
  float unit;    // pixels per unit of the interface
  float middle;  // x of the scenery's middle, in pixels
  float room;    // height of the visible land, in pixels
  float foot;    // y of the land's lower end, just above the board

  float Width() const { return kWidth * unit; }
  float Line() const { return foot - room * 0.2f; }  // y of the horizon
  // Converts x into a position in the scenery, from 0 to 1. Beyond its edges, the scenery is mirrored.
  float Along(float x) const {
    const float t = std::fmod(std::abs((x - middle) / Width() + 0.5f), 2.f);
    return t > 1 ? 2 - t : t;
  }
};

// Height of the land at `x`, from 0 to 1. `land` is the kind of land, and `seed` varies its shape.
float Rise(const std::string& land, float x, float seed) {
  if (land == "hills") return 0.5f + 0.28f * std::sin(x * 5 + seed) + 0.13f * std::sin(x * 11 + seed * 2.3f);
  if (land == "dunes") {
    const float t = std::fmod(x * 1.6f + seed, 1.f);
    return t < 0.7f ? t / 0.7f : (1 - t) / 0.3f;
  }
  if (land == "peaks") {
    const float t = x * 4.5f + seed;
    return std::abs(std::fmod(t, 1.f) - 0.5f) * 2 * (0.55f + 0.45f * Chance(int(t + 0.5f) + int(seed * 7)));
  }
  if (land == "mesas") return Chance(int(x * 7 + seed)) > 0.45f ? 0.5f + 0.5f * Chance(int(x * 7 + seed) + 9) : 0.12f;
  if (land == "roofs") return 0.25f + 0.75f * Chance(int(x * 12 + seed * 5));
  if (land == "clouds") {
    const float t = std::fmod(x * 6 + seed, 1.f) * 2 - 1;
    return 0.25f + 0.75f * std::sqrt(std::max(0.f, 1 - t * t));
  }
  return land == "cave" ? 0.4f + 0.3f * std::sin(x * 13 + seed) : 0;  // other lands, "water" and "floor", are flat
}

void LayLand(const Place& place, float foot, float high, Color color, float seed) {
  Bitmap& into = place.into;
  std::vector<float> ridge(std::size_t(into.width));
  for (int x = 0; x < into.width; ++x)
    ridge[std::size_t(x)] = foot - high * Rise(place.scene.land, place.Along(float(x) + 0.5f), seed);
  const Color top = Lerp(color, kWhite, 0.14f), bottom = Lerp(color, kInk, 0.22f);
  const int first = std::max(0, int(*std::ranges::min_element(ridge)) - 1);
  const float depth = 330 * place.unit + high;
  EachRow(first, into.height, into.width, [&](int y) {
    const Pixel pixel = PixelOf(Lerp(top, bottom, std::clamp((float(y) - foot + high) / depth, 0.f, 1.f)));
    Pixel* const row = into.Row(y);
    for (int x = 0; x < into.width; ++x) {
      const float cover = float(y) + 1 - ridge[std::size_t(x)];
      if (cover >= 1)
        row[x] = pixel;
      else if (cover > 0)
        row[x] = Over(Scaled(pixel, int(cover * 255)), row[x]);
    }
  });
}

// --- Weather and lights ---

void Specks(const Place& place, int count, float size, Color color) {
  const float w = float(place.into.width), line = place.Line();
  for (int i = 0; i < count; ++i) {
    const Vec2 at{Chance(i + 3) * w, Chance(i + 77) * line};
    const float radius = size * place.unit * (0.5f + Chance(i + 191));
    FillShape(place.into, {at.x - radius, at.y - radius, 2 * radius, 2 * radius}, CircleAt(at, radius), color);
  }
}

void Bursts(const Place& place) {
  constexpr Color kColors[] = {Rgb(0xff7a8a), Rgb(0xffe05a), Rgb(0x7ae6ff), Rgb(0xb0ff8a), Rgb(0xffa0ff)};
  int i = 0;
  for (const Color color : kColors) {
    const float cx = place.middle + (float(i) * 0.2f - 0.4f) * place.Width();
    const float cy = place.Line() - place.room * (0.35f + 0.75f * Chance(i * 5 + 2));
    const float size = place.Width() * (0.07f + 0.05f * Chance(i + 40)), thick = 1.6f * place.unit;
    FillBy(
        place.into, {cx - size, cy - size, 2 * size, 2 * size},
        [=](float x, float y) {
          const float away = std::hypot(x - cx, y - cy), turn = std::atan2(y - cy, x - cx) * 2.2282f;
          const float aside = std::abs(turn - std::floor(turn) - 0.5f) * away * 0.45f;
          return std::max({away - size, size * 0.25f - away, aside - thick});
        },
        [=](float, float) { return color; });
    ++i;
  }
}

void FillAir(const Place& place) {
  const std::string& air = place.scene.air;
  Bitmap& into = place.into;
  const float unit = place.unit, line = place.Line(), w = place.Width(), middle = place.middle;
  const Box sky{0, 0, float(into.width), line};
  if (air == "stars") Specks(place, 150, 1.6f, Rgb(0xe8ecff));
  if (air == "snow") Specks(place, 170, 2.8f, kWhite);
  if (air == "sparks") Specks(place, 110, 2.8f, Rgb(0xffb43a));
  if (air == "bursts") Bursts(place);
  if (air == "rain")
    FillBy(
        into, sky,
        [=](float px, float py) {
          const float x = px / unit, y = py / unit;
          return std::abs(std::fmod(x + y * 0.35f + std::floor(y / 34) * 25, 50.f) - 25) * unit - 0.3f * unit;
        },
        [](float, float) { return Color{1, 1, 1, 0.35f}; });
  if (air == "rays")
    FillBy(
        into, sky,
        [=](float x, float y) {
          const float turn = std::atan2(y - line, x - middle) * 3.8197f;
          return (std::abs(turn - std::floor(turn) - 0.5f) - 0.25f) * 60;
        },
        [](float, float) { return Color{1, 1, 1, 0.2f}; });
  if (air == "bolts")
    FillBy(
        into, {0, line - place.room, sky.width, place.room * 0.75f},
        [=, top = line - place.room, high = place.room](float x, float y) {
          const float down = (y - top) / high;
          const float zigzag = middle + w * (0.05f * std::abs(std::fmod(down * 4, 2.f) - 1) - 0.08f);
          return std::min(std::abs(x - zigzag), std::abs(x - zigzag - 0.18f * w)) - 4.5f * unit * (1 - down);
        },
        [](float, float) { return Rgb(0xfbffd0); });
}

// --- Details of some lands ---

void HangRocks(const Place& place) {
  const float room = place.room, top = std::max(0.f, place.Line() - room);
  const Color ground = place.scene.ground;
  FillBy(
      place.into, {0, 0, float(place.into.width), top + room * 0.45f},
      [&](float x, float y) {
        const float t = place.Along(x) * 11;
        const float spike = std::pow(1 - std::abs(std::fmod(t, 1.f) - 0.5f) * 2, 1.5f);
        return y - top - room * (0.07f + 0.3f * spike * Chance(int(t) + 3));
      },
      [&](float, float y) {
        return Lerp(Lerp(ground, kInk, 0.6f), Lerp(ground, kInk, 0.3f), std::clamp((y - top) / room / 0.35f, 0.f, 1.f));
      });
}

void DrawWaves(const Place& place) {
  const float line = place.Line(), unit = place.unit;
  FillBy(
      place.into, {0, line + 8 * unit, float(place.into.width), float(place.into.height)},
      [=](float px, float py) {
        const float x = px / unit, y = (py - line) / unit, row = std::floor(y / 19);
        return (std::abs(std::fmod(y + 3.7f * std::sin(x / 20 + row) + 19, 19.f) - 9.5f) - 1) * unit;
      },
      [](float, float) { return Color{1, 1, 1, 0.35f}; });
}

void DrawTiles(const Place& place) {
  const float line = place.Line(), unit = place.unit, middle = place.middle;
  FillBy(
      place.into, {0, line, float(place.into.width), float(place.into.height)},
      [=](float x, float y) {
        const float deep = (y - line) / unit / 60 + 0.35f;
        const float tile = std::floor((x - middle) / unit / deep / 45) + std::floor(std::log(deep) * 5) + 1000;
        return std::fmod(tile, 2.f) > 0.5f ? -9.f : 9.f;
      },
      [](float, float) { return kInk.WithAlpha(0.22f); });
}

// --- Figures ---

// Draws a row of figures in the scene's light. `haze`: how much of the sky's colour the figures take on, from 0 to 1.
void Stand(const Place& place, const std::vector<Standing>& row, float foot, float edge, float haze, float size) {
  const Color light = place.scene.light, mist = place.scene.low;
  for (const Standing& one : row) {
    Bitmap figure = DrawFigure(one.figure, one.size * place.Width() * size, edge);
    for (Pixel& pixel : figure.pixels) {
      const float alpha = float(pixel >> 24) / 255;
      if (alpha <= 0) continue;
      const auto part = [&](int shift, float by, float into) {
        return Pixel(std::clamp(Lerp(float(pixel >> shift & 255) * by, into * alpha * 255, haze), 0.f, 255.f)) << shift;
      };
      pixel = (pixel & 0xff000000) | part(16, light.r, mist.r) | part(8, light.g, mist.g) | part(0, light.b, mist.b);
    }
    const float lift = one.lift * place.room;
    // On wide screens, the scenery continues on both sides as its mirror image. Draws the figure there, too.
    const int places = int(std::ceil((float(place.into.width) / place.Width() - 1) / 2 - 0.01f));
    for (int i = -places; i <= places; ++i) {
      const float x = place.middle + (float(i) + (i % 2 ? 0.5f - one.middle : one.middle - 0.5f)) * place.Width();
      place.into.Put(figure, int(x - float(figure.width) / 2), int(foot - lift - float(figure.height)));
    }
  }
}

// Makes a picture fully opaque. Drawing many layers over each other makes it slightly transparent, because of rounding.
void MakeSolid(Bitmap& picture) {
  for (Pixel& pixel : picture.pixels) pixel |= 0xff000000;
}

// Draws all figures once, on several threads, and caches them. Stand() then uses the cached figures.
void DrawFigures(const Place& place, float size) {
  std::vector<std::pair<const Standing*, float>> all;
  for (const auto& [row, edge] :
       {std::pair(&place.scene.far, kFarEdge), {&place.scene.near, kNearEdge}, {&place.scene.front, kFrontEdge}})
    for (const Standing& one : *row) all.emplace_back(&one, edge);
  EachPart(int(all.size()), [&](int i) {
    const auto& [one, edge] = all[std::size_t(i)];
    DrawFigure(one->figure, one->size * place.Width() * size, edge);
  });
}

void Draw(const Place& place, float size) {
  DrawFigures(place, size);
  const Scenery& scene = place.scene;
  const float line = place.Line(), room = place.room;
  const bool isFlat = scene.land == "water" || scene.land == "floor";
  FillSky(place.into, scene.high, scene.low, std::max(0.f, line - 2 * room), line + room * 0.05f);
  FillAir(place);
  if (scene.land == "cave") HangRocks(place);
  LayLand(place, line, room * 0.3f, isFlat ? scene.ground : Lerp(scene.ground, scene.low, 0.5f), 0.6f);
  if (scene.land == "water") DrawWaves(place);
  if (scene.land == "floor") DrawTiles(place);
  Stand(place, scene.far, line + 2, kFarEdge, 0.2f, size);
  if (!isFlat) LayLand(place, place.foot - room * 0.07f, room * 0.1f, scene.ground, 2.1f);
  Stand(place, scene.near, place.foot - room * 0.08f, kNearEdge, 0.03f, size);
  Stand(place, scene.front, place.foot, kFrontEdge, 0, size);
}

}  // namespace

void FillSky(Bitmap& into, Color top, Color bottom, float from, float to) {
  constexpr int kSteps = 16;
  EachRow(0, into.height, into.width, [&](int y) {
    const Color color = Lerp(top, bottom, std::clamp((float(y) - from) / std::max(1.f, to - from), 0.f, 1.f));
    Pixel shades[kSteps];
    for (int i = 0; i < kSteps; ++i) {
      const float more = (float((i * 7 + (y & 3) * 5) % kSteps) - 7.5f) / kSteps / 255;
      shades[i] = PixelOf({color.r + more, color.g + more, color.b + more, 1});
    }
    Pixel* const row = into.Row(y);
    for (int x = 0; x < into.width; ++x) row[x] = shades[x % kSteps];
  });
}

void DrawStage(Bitmap& into, float scale, const MachineLook& look, std::string_view scene, const BoardShape& board) {
  constexpr float kLandHeight = 258;
  const float foot = float(into.height) / 2 - (BoardShape::kFoot + board.Size().y + BoardShape::kRim) * scale;
  Draw({into, look.Scene(scene), scale, float(into.width) / 2, kLandHeight * scale, foot}, 1);
  MakeSolid(into);
}

void DrawLoading(Bitmap& into, float scale, const MachineLook& look) {
  constexpr float kLandHeight = 420, kFoot = -470, kZoom = 1.5f;
  const float foot = float(into.height) / 2 - kFoot * scale;
  const Place place{into, look.Scene(""), scale, float(into.width) / 2, kLandHeight * scale, foot};
  Draw(place, kZoom);
  if (!look.host.empty()) {
    const Bitmap host = DrawFigure(look.host, 300 * scale);
    into.Put(host, int(place.middle - 300 * scale), int(foot + 60 * scale - float(host.height)));
  }
  MakeSolid(into);
}
