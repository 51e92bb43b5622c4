#include "engine/draw/figures.h"

#include "engine/draw/art.h"
#include "engine/draw/cache.h"
#include "engine/draw/pen.h"
#include "engine/draw/rows.h"
#include "engine/log.h"

using namespace palette;

namespace {

constexpr float kNative = 116.3f;  // font size at which emoji aren't scaled; they are then about 130 pixels wide
constexpr Color kEdge = Rgb(0x1f0f47);

float Light(Color c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; }
float Strength(Color c) { return std::max({c.r, c.g, c.b}) - std::min({c.r, c.g, c.b}); }
float Hue(Color c) {  // the hue, from 0 to 6: red, yellow, green, cyan, blue, magenta
  const float high = std::max({c.r, c.g, c.b}), span = std::max(Strength(c), 1e-4f);
  const float hue = high == c.r ? (c.g - c.b) / span : high == c.g ? 2 + (c.b - c.r) / span : 4 + (c.r - c.g) / span;
  return hue < 0 ? hue + 6 : hue;
}
Color Plain(Pixel pixel) {
  const float alpha = std::max(1.f, float(pixel >> 24));
  const auto part = [&](int shift) { return std::min(1.f, float(pixel >> shift & 255) / alpha); };
  return {part(16), part(8), part(0), alpha / 255};
}

// Replaces the figure's main colour. Other colours stay, e.g. a face, or the wood of a drum.
void Dye(Bitmap& picture, Color dye) {
  constexpr int kHues = 24;
  float amounts[kHues] = {}, colorful = 0, all = 0;
  for (const Pixel pixel : picture.pixels) {
    if (pixel >> 24 < 128) continue;
    const Color c = Plain(pixel);
    amounts[int(Hue(c) * kHues / 6) % kHues] += Strength(c);
    colorful += Strength(c) > 0.2f, ++all;
  }
  const bool isGrey = colorful < all * 0.3f;
  const auto around = [&](int i) {
    return amounts[(i + kHues - 1) % kHues] + 2 * amounts[i] + amounts[(i + 1) % kHues];
  };
  int main = 0;
  for (int i = 1; i < kHues; ++i)
    if (around(i) > around(main)) main = i;
  const auto share = [&](Color c) {
    if (isGrey) return 1.f;
    const float away = std::abs(std::remainder(Hue(c) - (float(main) + 0.5f) * 6 / kHues, 6.f));
    return std::clamp(2.6f - away * 2.6f, 0.f, 1.f) * std::clamp(Strength(c) * 8 - 0.5f, 0.f, 1.f);
  };
  float light = 0, weight = 0.01f;
  for (const Pixel pixel : picture.pixels)
    if (pixel >> 24 > 128) light += Light(Plain(pixel)) * share(Plain(pixel)), weight += share(Plain(pixel));
  light = std::max(0.1f, light / weight);
  for (Pixel& pixel : picture.pixels) {
    if (!(pixel >> 24)) continue;
    const Color c = Plain(pixel);
    const float shade = Light(c) / light;
    const Color dyed = shade < 1 ? Darker(dye, 0.75f * (1 - shade)) : Lighter(dye, std::min(0.75f, (shade - 1) * 0.8f));
    pixel = PixelOf(Lerp(c, dyed.WithAlpha(c.a), share(c)));
  }
}

// Removes small loose spots, which some figures have around them.
void DropSpecks(Bitmap& picture) {
  constexpr std::size_t kSpeck = 70;
  const int width = picture.width, count = int(picture.pixels.size());
  std::vector<char> seen(picture.pixels.size());
  std::vector<int> part;
  for (int start = 0; start < count; ++start) {
    if (seen[std::size_t(start)] || !(picture.pixels[std::size_t(start)] >> 24)) continue;
    part = {start};
    seen[std::size_t(start)] = 1;
    for (std::size_t i = 0; i < part.size(); ++i) {
      const int at = part[i], x = at % width;
      for (const auto& [to, isInside] : {std::pair(at - 1, x > 0), std::pair(at + 1, x + 1 < width),
                                         std::pair(at - width, at >= width), std::pair(at + width, at + width < count)})
        if (isInside && picture.pixels[std::size_t(to)] >> 24 && !std::exchange(seen[std::size_t(to)], 1))
          part.push_back(to);
    }
    if (part.size() < kSpeck)
      for (const int at : part) picture.pixels[std::size_t(at)] = 0;
  }
}

Bitmap Trimmed(const Bitmap& picture) {
  int left = picture.width, top = picture.height, right = 0, bottom = 0;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x)
      if (picture.Row(y)[x] >> 24 > 25)
        left = std::min(left, x), top = std::min(top, y), right = std::max(right, x + 1),
        bottom = std::max(bottom, y + 1);
  if (!right) return picture;
  Bitmap cut(right - left, bottom - top);
  cut.Put(picture, -left, -top);
  return cut;
}

// --- Figures drawn by code ---

const Gradient kMetal{Rgb(0xffe58a), Rgb(0xe08a12)};

void Coin(Pen pen) {
  pen.Disc({64, 64}, 62).Fill(kMetal);
  pen.Disc({64, 64}, 50).Fill({Rgb(0xf2a21c), Rgb(0xffd65a)});
  pen.Disc({64, 64}, 45).Fill({Rgb(0xffd04a), Rgb(0xf5ab22)});
  const auto star = [&](float radius) -> Pen& {
    std::array<Vec2, 10> points;
    for (int i = 0; i < 10; ++i) {
      const float turn = float(i) * std::numbers::pi_v<float> / 5, away = i % 2 ? radius * 0.52f : radius;
      points[std::size_t(i)] = {64 + away * std::sin(turn), 65 - away * std::cos(turn)};
    }
    const auto& p = points;
    return pen.Corners({p[0], p[1], p[2], p[3], p[4], p[5], p[6], p[7], p[8], p[9]});
  };
  star(38).Fill(Rgb(0xd98a10));
  star(32).Fill(Rgb(0xfff0a8));
}
void Chest(Pen pen) {
  constexpr Color kWood = Rgb(0xb5662a), kDark = Rgb(0x7d3d18);
  pen.Block({4, 0, 120, 70}, 34).Fill({Rgb(0xd98a3e), kWood});
  pen.Block({0, 44, 128, 60}, 10).Fill({kWood, kDark});
  for (const float x : {14.f, 98.f}) pen.Block({x, 1, 16, 102}, 4).Fill(kMetal);
  pen.Block({0, 40, 128, 10}, 4).Fill(Rgb(0xffc93a));
  pen.Block({50, 34, 28, 32}, 7).Fill(kMetal);
  pen.Disc({64, 48}, 5).Fill(kDark);
}
void OpenChest(Pen pen) {
  constexpr Color kWood = Rgb(0xb5662a), kDark = Rgb(0x7d3d18), kInside = Rgb(0x3c1c0c);
  pen.Block({6, 2, 116, 60}, 22).Fill({Rgb(0xd98a3e), kWood});
  pen.Block({14, 12, 100, 60}, 14).Fill(kInside);
  for (const auto& [x, y] :
       {std::pair(34.f, 58.f), std::pair(64.f, 46.f), std::pair(94.f, 58.f), std::pair(64.f, 62.f)})
    Coin(pen.At({x - 19, y - 19}, 0.3F));
  pen.Block({0, 66, 128, 54}, 10).Fill({kWood, kDark});
  for (const float x : {14.f, 98.f}) pen.Block({x, 66, 16, 53}, 4).Fill(kMetal);
  pen.Block({0, 64, 128, 10}, 4).Fill(Rgb(0xffc93a));
  pen.Block({50, 70, 28, 24}, 7).Fill(kMetal);
  pen.Disc({64, 81}, 5).Fill(kDark);
}
void GoldBars(Pen pen) {
  for (const auto& [x, foot] : {std::pair(64.f, 50.f), std::pair(32.f, 94.f), std::pair(96.f, 94.f)}) {
    pen.Corners({{x - 20, foot - 43}, {x + 20, foot - 43}, {x + 31, foot - 1}, {x - 31, foot - 1}})
        .Body({Rgb(0xffdf6a), Rgb(0xf0a01c)}, Rgb(0x8a4a08), 1.5f);
    pen.Corners({{x - 19, foot - 42}, {x + 19, foot - 42}, {x + 22, foot - 32}, {x - 22, foot - 32}})
        .Fill(Rgb(0xfff0a8));
  }
}
struct CodeFigure {
  std::string_view name;
  Vec2 size;
  void (*draw)(Pen);
};
constexpr CodeFigure kCodeFigures[] = {{"coin", {128, 128}, Coin},
                                       {"chest", {128, 104}, Chest},
                                       {"openchest", {128, 120}, OpenChest},
                                       {"goldbars", {128, 96}, GoldBars}};

// --- Cached figures ---

template <class Make>
std::shared_ptr<const Bitmap> Known(Cache<std::shared_ptr<const Bitmap>>& known, std::uint64_t key, const Make& make) {
  static std::mutex lock;
  {
    const std::lock_guard guard(lock);
    if (const auto* found = known.Find(key)) return *found;
  }
  auto made = std::make_shared<const Bitmap>(make());
  const std::lock_guard guard(lock);
  known.Trim();
  return known.Add(key, made, made->pixels.size());
}

// Enlarges an emoji. Its edge is taken from a blurred copy, so that no steps are visible.
Bitmap Enlarged(const Bitmap& picture, int by) {
  const int width = picture.width * by, height = picture.height * by;
  const Bitmap soft = Resized(Resized(picture, picture.width * 3 / 5, picture.height * 3 / 5), width, height);
  Bitmap large = Resized(picture, width, height);
  for (std::size_t i = 0; i < large.pixels.size(); ++i) {
    Pixel& pixel = large.pixels[i];
    if (!(pixel >> 24)) continue;
    const int alpha = std::clamp((int(soft.pixels[i] >> 24) - 128) * by + 128, 0, 255);
    Color color = Plain(pixel);
    color.a = float(alpha) / 255;
    pixel = PixelOf(color);
  }
  return large;
}

// Returns a figure, mostly an emoji, without its outline. `fine`: drawn 1, 2 or 3 times as large as in the font.
std::shared_ptr<const Bitmap> Body(const std::string& figure, int fine);

// Returns the x position of the figure's head, for a hat.
int MiddleOfTop(const Bitmap& figure) {
  constexpr float kTop = 0.15F;
  std::int64_t sum = 0, count = 0;
  for (int y = 0; y < int(float(figure.height) * kTop); ++y)
    for (int x = 0; x < figure.width; ++x)
      if (figure.Row(y)[x] >> 24 > 127) sum += x, ++count;
  return count == 0 ? figure.width / 2 : int(sum / count);
}

Bitmap WithHat(const Bitmap& head, const Bitmap& hat) {
  const float by = 0.66f * float(head.width) / float(hat.width);
  const Bitmap top = Resized(hat, int(float(hat.width) * by), int(float(hat.height) * by));
  const int rise = std::max(0, int(float(top.height) * 0.68f));
  const int left = MiddleOfTop(head) - top.width / 2, beside = std::max(0, -left);
  Bitmap both(head.width + beside, head.height + rise);
  both.Put(head, beside, rise);
  both.Put(top, left + beside, 0);
  return both;
}

Bitmap DrawBody(const std::string& figure, int fine) {
  const std::size_t hat = figure.rfind('^'), dye = figure.rfind('/');
  if (hat != figure.npos) return WithHat(*Body(figure.substr(0, hat), fine), *Body(figure.substr(hat + 1), fine));
  if (const Color* const color = dye == figure.npos ? nullptr : DyeOf(figure.substr(dye + 1))) {
    Bitmap dyed = *Body(figure.substr(0, dye), fine);
    Dye(dyed, *color);
    return dyed;
  }
  for (const CodeFigure& own : kCodeFigures)
    if (own.name == figure) {
      Bitmap drawn(int(own.size.x) * fine, int(own.size.y) * fine);
      own.draw(Pen(drawn, own.size));
      return drawn;
    }
  if (!IsOfColorFont(figure)) {
    constexpr int kSide = 128;
    return Trimmed(StandInSprite(figure)->art->Draw(kSide * fine, kSide * fine, float(fine)));
  }
  Bitmap drawn = DrawLetters(Face::Emoji, figure, kNative, 0).picture;
  // A wider picture shows several emoji side by side: the font has no single picture for this figure.
  constexpr int kWidest = 150;
  if (drawn.Empty() || drawn.width > kWidest) LogWarning("the colour font has no picture for " + figure);
  DropSpecks(drawn);
  drawn = Trimmed(drawn);
  return fine == 1 ? drawn : Enlarged(drawn, fine);
}

std::shared_ptr<const Bitmap> Body(const std::string& figure, int fine) {
  // the cache is never destroyed, since threads may draw until the program ends
  static auto& known = *new Cache<std::shared_ptr<const Bitmap>>(6'000'000);
  return Known(known, Hash() << figure << std::uint64_t(fine), [&] { return DrawBody(figure, fine); });
}

// --- Edges ---

using Plane = std::vector<std::uint8_t>;

// Adds a copy of `from`, moved by `dx` and `dy`. Each pixel gets the larger of both values.
void AddMoved(Plane& to, const Plane& from, int width, int height, int dx, int dy) {
  EachRow(std::max(0, dy), std::min(height, height + dy), width, [&](int y) {
    // `count` is computed before the loop, so that the compiler can process several pixels at a time.
    std::uint8_t* const row = to.data() + std::ptrdiff_t(y) * width + std::max(0, dx);
    const std::uint8_t* const other = from.data() + std::ptrdiff_t(y - dy) * width + std::max(0, -dx);
    const int count = width - std::abs(dx);
    for (int x = 0; x < count; ++x) row[x] = std::max(row[x], other[x]);
  });
}

// Smooths the steps at the outline's edge.
void Soften(Plane& plane, int width, int height) {
  const Plane sharp = plane;
  EachRow(1, height - 1, width, [&](int y) {
    const std::uint8_t* const at = sharp.data() + std::ptrdiff_t(y) * width;
    const std::uint8_t *const above = at - width, *const below = at + width;
    std::uint8_t* const row = plane.data() + std::ptrdiff_t(y) * width;
    const auto column = [=](int x) { return above[x] + at[x] + below[x]; };
    for (int x = 1, count = width - 1; x < count; ++x)
      row[x] = std::uint8_t((column(x - 1) + column(x) + column(x + 1)) / 9);
  });
}

// Adds an outline to a figure. `radius`: the outline's width in pixels. `fine`: how many times larger than usual the
// figure is drawn, from 1 to 3.
Bitmap WithEdge(const Bitmap& body, float radius, int fine) {
  const int room = int(std::ceil(radius * 1.7f)) + 1, width = body.width + 2 * room, height = body.height + 2 * room;
  Plane alpha(std::size_t(width) * std::size_t(height)), around = alpha, below = alpha;
  for (int y = 0; y < body.height; ++y)
    for (int x = 0; x < body.width; ++x)
      alpha[std::size_t((y + room) * width + x + room)] = std::uint8_t(body.Row(y)[x] >> 24);
  constexpr int kSteps = 24;
  for (int i = 0; i < kSteps; ++i) {
    const float turn = float(i) * 2 * std::numbers::pi_v<float> / kSteps, away = radius * (i % 2 ? 1 : 0.55f);
    AddMoved(around, alpha, width, height, int(std::lround(std::cos(turn) * away)),
             int(std::lround(std::sin(turn) * away)));
  }
  for (int i = 1; i < 2 * fine; ++i) Soften(around, width, height);
  AddMoved(below, around, width, height, 0, int(radius * 0.7f));
  // leaves out faint pixels, so that a glow gets no outline
  const auto solid = [](int value) { return std::clamp(value * 2 - 204, 0, 255); };
  const Pixel ink = PixelOf(kEdge), shade = PixelOf({0, 0, 0, 1});
  Bitmap picture(width, height);
  EachRow(0, height, width, [&](int y) {
    const int light = int(std::lround((1.1f - 0.2f * float(y - room) / float(body.height)) * 256));
    for (int x = 0; x < width; ++x) {
      const std::size_t at = std::size_t(y * width + x);
      Pixel pixel = Scaled(shade, solid(below[at]) * 35 / 100);
      pixel = Over(Scaled(ink, solid(around[at])), pixel);
      const bool isBody = x >= room && y >= room && x < width - room && y < height - room;
      if (const Pixel own = isBody ? body.Row(y - room)[x - room] : 0; own >> 24) {
        const auto lit = [&](int shift) {
          return Pixel(std::min(int(own >> 24), int(own >> shift & 255) * light >> 8)) << shift;
        };
        pixel = Over((own & 0xff000000) | lit(16) | lit(8) | lit(0), pixel);
      }
      picture.Row(y)[x] = pixel;
    }
  });
  return picture;
}

Bitmap Drawn(const std::string& figure, float side, float edge) {
  constexpr float kSharpSide = 150;  // up to this size, the original emoji is sharp enough
  const int fine = side <= kSharpSide ? 1 : side <= 2 * kSharpSide ? 2 : 3;
  const auto body = Body(figure, fine);
  const float thick = std::max(1.1f, side * 0.032f) * edge;
  const float by = std::max(0.01f, (side - 2 * thick) / float(std::max(body->width, body->height)));
  const Bitmap all = WithEdge(*body, thick / by, fine);
  return Resized(all, std::max(1, int(std::lround(float(all.width) * by))),
                 std::max(1, int(std::lround(float(all.height) * by))));
}

}  // namespace

bool IsOfColorFont(std::string_view name) { return !name.empty() && static_cast<unsigned char>(name[0]) >= 0xe2; }

const Color* DyeOf(std::string_view name) {
  static constexpr std::pair<std::string_view, Color> kDyes[] = {
      {"red", Rgb(0xe8303c)},   {"orange", Rgb(0xff8426)}, {"gold", Rgb(0xf7b71d)},  {"sand", Rgb(0xe3b45c)},
      {"green", Rgb(0x33b544)}, {"teal", Rgb(0x1fb8ad)},   {"blue", Rgb(0x2f86f0)},  {"purple", Rgb(0x9a4be8)},
      {"pink", Rgb(0xff6fb5)},  {"white", Rgb(0xf1f1f6)},  {"black", Rgb(0x4a4658)},
  };
  const auto* const found = std::ranges::find(kDyes, name, [](const auto& dye) { return dye.first; });
  return found == std::end(kDyes) ? nullptr : &found->second;
}

Bitmap DrawFigure(const std::string& figure, float side, float edge) {
  // the cache is never destroyed, since threads may draw until the program ends
  static auto& known = *new Cache<std::shared_ptr<const Bitmap>>(6'000'000);
  side = std::max(4.f, std::round(side));
  return *Known(known, Hash() << figure << side << edge, [&] { return Drawn(figure, side, edge); });
}

void PutMiddle(Bitmap& into, const Bitmap& picture, Vec2 middle) {
  into.Put(picture, int(std::lround(middle.x - float(picture.width) / 2)),
           int(std::lround(middle.y - float(picture.height) / 2)));
}

void PutWords(Bitmap& into, std::string_view words, Vec2 middle, Vec2 room, const Lettering& lettering) {
  if (words.empty() || room.x < 1 || room.y < 1) return;
  const int size = room.y < 60 ? 96 : 192, edge = std::max(1, int(float(size) * lettering.edge));
  const Bitmap inner = DrawLetters(lettering.face, words, float(size), 0).picture;
  const Bitmap outer = DrawLetters(lettering.face, words, float(size), edge).picture;
  if (inner.Empty() || outer.Empty()) return;
  Bitmap both(outer.width, outer.height + edge);
  const Pixel ink = PixelOf(kEdge);
  const auto cover = [](const Bitmap& letters, int x, int y) {
    const bool isInside = x >= 0 && y >= 0 && x < letters.width && y < letters.height;
    return isInside ? int(letters.Row(y)[x] >> 24) : 0;
  };
  for (int y = 0; y < both.height; ++y) {
    const float down = (float(y - edge) / float(inner.height) - 0.25f) / 0.6f;
    const Pixel paint = PixelOf(Lerp(lettering.paint.top, lettering.paint.bottom, std::clamp(down, 0.f, 1.f)));
    for (int x = 0; x < both.width; ++x)
      both.Row(y)[x] = Over(Scaled(paint, cover(inner, x - edge, y - edge)),
                            Scaled(ink, std::max(cover(outer, x, y), cover(outer, x, y - edge))));
  }
  const Bitmap seen = Trimmed(both);
  const float by = std::min(room.x / float(seen.width), room.y / float(seen.height));
  PutMiddle(into, Resized(seen, std::max(1, int(float(seen.width) * by)), std::max(1, int(float(seen.height) * by))),
            middle);
}
