#include "themes/theme10001/art.h"

using namespace palette;

namespace {

constexpr Vec2 kScreen{720, 1560};
constexpr Color kWhite = Rgb(0xffffff), kPetals[] = {Rgb(0xff7ab8), kWhite, Rgb(0xffd24a)};

// Returns a pseudo-random number from 0 to 1, always the same for the same `number`.
float Chance(int number) {
  std::uint32_t mixed = std::uint32_t(number) * 2654435761u;
  mixed ^= mixed >> 15, mixed *= 2246822519u, mixed ^= mixed >> 13;
  return float(mixed & 0xffff) / 65536;
}

// --- Plants, clouds and fences ---

struct Greens {
  Gradient grass, leaves;
  Color edge, trunk;
};
const Greens kSummer{{Rgb(0x9fe04c), Rgb(0x3f9c34)}, {Rgb(0x8fe052), Rgb(0x2c9440)}, Rgb(0x17603a), Rgb(0x8a5a30)};
const Greens kDuskGreens{{Rgb(0x6a8a4a), Rgb(0x243f4a)}, {Rgb(0x4f8f62), Rgb(0x1c4a58)}, Rgb(0x14263e), Rgb(0x5a3440)};

// Draws a tree into an area of 100 x 130 units, with its foot at the middle of the lower edge.
void Tree(Pen pen, const Greens& greens) {
  pen.Oval({50, 126}, {34, 6}).Fill(Color{0, 0, 0, 0.18f});
  pen.Block({42, 84, 16, 42}, 4).Body({greens.trunk, Darker(greens.trunk, 0.3f)}, Darker(greens.trunk, 0.55f), 3);
  pen.Disc({50, 32}, 27).Disc({28, 58}, 24).Disc({72, 58}, 24).Disc({50, 66}, 25).Body(greens.leaves, greens.edge, 4);
  pen.Oval({40, 22}, {11, 6}, -30).Fill(kWhite.WithAlpha(0.3f));
}
void Bush(Pen pen, const Greens& greens) {  // draws into an area of 100 x 50 units
  pen.Disc({22, 33}, 17).Disc({48, 25}, 22).Disc({76, 32}, 18).Body(greens.leaves, greens.edge, 3.5f);
}
void Flower(Pen pen, Color color) {  // draws into an area of 20 x 20 units
  pen.Disc({10, 5}, 4).Disc({15, 8.5f}, 4).Disc({13, 14}, 4).Disc({7, 14}, 4).Disc({5, 8.5f}, 4).Fill(color);
  pen.Disc({10, 10}, 3).Fill(kGold.base);
}
void Cloud(Pen pen, Color color) {  // draws into an area of 200 x 80 units
  pen.Disc({40, 54}, 22).Disc({78, 38}, 32).Disc({122, 44}, 28).Disc({162, 56}, 20).Block({40, 50, 122, 26}, 13);
  pen.Fill({color, color.WithAlpha(color.a * 0.5f)});
}
void Fence(Pen pen, int posts, Color wood) {  // draws into an area that is 50 units high, and 40 wide for each post
  const Color edge = Darker(wood, 0.55f);
  for (const float y : {18.f, 33.f})
    pen.Block({0, y, float(posts) * 40 - 20, 7}, 2).Body({wood, Darker(wood, 0.1f)}, edge, 2);
  for (int i = 0; i < posts; ++i) {
    const float x = float(i) * 40 + 4;
    pen.Corners({{x, 10}, {x + 6, 3}, {x + 12, 10}, {x + 12, 50}, {x, 50}}).Body({wood, Darker(wood, 0.2f)}, edge, 2);
  }
}

// --- Backgrounds of the boards ---

struct Weather {
  Color high, middle, low;  // colours of the sky, from top to bottom
  Color sun, cloud;
  Vec2 sunAt;
  Gradient far, farther;
  const Greens& greens;
  Color wood;
  float shade;  // how strongly flowers take on the sky's colour, from 0 to 1
};
const Weather kDay{Rgb(0x1c6fe0),
                   Rgb(0x4ab4ff),
                   Rgb(0xd8f6ff),
                   Rgb(0xfff2a8),
                   Rgb(0xffffff, 0.95f),
                   {600, 330},
                   {Rgb(0x8fd86a), Rgb(0x4fae58)},
                   {Rgb(0x7cd0d8), Rgb(0x5cb88c)},
                   kSummer,
                   Rgb(0xf2e2c8),
                   0};
const Weather kSunset{Rgb(0x3a1a78),
                      Rgb(0xb83a92),
                      Rgb(0xffa050),
                      Rgb(0xffe890),
                      Rgb(0xff9fbe, 0.75f),
                      {330, 540},
                      {Rgb(0xb0508a), Rgb(0x54306a)},
                      {Rgb(0xd0608a), Rgb(0x8a3a7a)},
                      kDuskGreens,
                      Rgb(0xc898a0),
                      0.45f};

void Hill(Pen& pen, std::initializer_list<Vec2> ridge, Gradient paint, Color edge) {
  std::vector<Vec2> points(ridge);
  points.insert(points.begin(), {-60, 1700});
  points.push_back({780, 1700});
  pen.Blob(points).Body(paint, edge, 4);
}

// Draws the landscape behind the reels. The hills end just above the reels.
void Hills(Bitmap& into, const Weather& weather) {
  Pen pen(into, kScreen, Pen::Fit::Fill);
  pen.Block({0, 0, kScreen.x, kScreen.y}).Fill(weather.low);
  pen.Block({0, 0, 720, 281}).Fill({weather.high, weather.middle});
  pen.Block({0, 280, 720, 380}).Fill({weather.middle, weather.low});
  pen.Glow(weather.sunAt, 330, weather.sun.WithAlpha(0.85f));
  pen.Disc(weather.sunAt, 58).Fill(weather.sun);
  for (const auto& [at, size] :
       {std::pair(Vec2{-50, 105}, 1.2f), std::pair(Vec2{330, 100}, 0.8f), std::pair(Vec2{-30, 440}, 0.9f),
        std::pair(Vec2{250, 425}, 0.7f), std::pair(Vec2{590, 450}, 1.f), std::pair(Vec2{440, 290}, 0.8f)})
    Cloud(pen.At(at, size), weather.cloud);
  Hill(pen, {{-60, 590}, {80, 530}, {240, 600}, {430, 510}, {610, 580}, {780, 510}}, weather.farther,
       weather.farther.bottom);
  Hill(pen, {{-60, 620}, {120, 640}, {330, 585}, {540, 640}, {780, 580}}, weather.far, weather.far.bottom);
  const Greens& greens = weather.greens;
  for (const auto& [x, y, size] : {std::tuple(4.f, 530.f, 1.f), std::tuple(630.f, 520.f, 1.1f),
                                   std::tuple(560.f, 570.f, 0.7f), std::tuple(290.f, 556.f, 0.6f)})
    Tree(pen.At({x, y}, size), greens);
  Hill(pen, {{-60, 670}, {100, 645}, {300, 680}, {520, 660}, {780, 640}}, greens.grass, greens.edge);
  pen.Blob({{350, 690},
            {390, 690},
            {420, 760},
            {400, 840},
            {470, 960},
            {600, 1200},
            {640, 1660},
            {100, 1660},
            {180, 1200},
            {270, 960},
            {320, 840},
            {370, 760}})
      .Fill({Lerp(weather.wood, kGold.base, 0.25f), Darker(weather.wood, 0.3f)});
  Fence(pen.At({-14, 622}, 1.1f), 7, weather.wood);
  Fence(pen.At({460, 622}, 1.1f), 7, weather.wood);
  for (const auto& at : {Vec2{-20, 760}, Vec2{590, 800}, Vec2{-50, 1060}, Vec2{600, 1050}})
    Bush(pen.At(at, 1.5f), greens);
  for (int i = 0; i < 40; ++i)
    Flower(pen.At({Chance(i) * 720, 700 + Chance(i + 100) * 800}, 0.8f + Chance(i + 200) * 0.6f),
           Lerp(kPetals[i % 3], weather.middle, weather.shade));
}
void Day(Bitmap& into, float) { Hills(into, kDay); }
void Sunset(Bitmap& into, float) { Hills(into, kSunset); }

void Heap(Pen& pen, Vec2 foot, float width, float height) {
  constexpr Vec2 kCoin{25, 13};
  for (float up = height; up >= 0; up -= kCoin.y) {
    const float half = width / 2 * std::sqrt(1 - up / (height + kCoin.y));
    for (float at = -half; at <= half; at += kCoin.x * 1.5f) {
      const int number = int(foot.x + foot.y + at) + int(up) * 50;
      const Vec2 middle{foot.x + at + Chance(number) * 12, foot.y - up + Chance(number + 7) * 6};
      const float turn = Chance(number + 3) * 30 - 15;
      // Draws a dark oval as the coin's rim. An outline would be slower to draw.
      pen.Oval(middle, kCoin + Vec2{3, 3}, turn).Fill(Rgb(0x8e4c08));
      pen.Oval(middle, kCoin, turn).Fill({Rgb(0xfff6b8), Rgb(0xf0a012)});
    }
  }
}

void Vault(Bitmap& into, float) {
  Pen pen(into, kScreen, Pen::Fit::Fill);
  pen.Block({0, 0, 720, 1560}).Fill({Rgb(0x4a2206), Rgb(0x2a0f04)});
  for (int row = 0; row < 9; ++row)  // draws a wall of safes
    for (int column = 0; column < 5; ++column) {
      const Box safe{float(column) * 144 + 4, float(row) * 92 - 60, 136, 84};
      pen.Block(safe, 10).Fill({Rgb(0xd08a1a), Rgb(0x84480a)});
      pen.Block(safe.Inset(9), 6).Line(Rgb(0xffd060, 0.55f), 3);
      pen.Disc({safe.x + 108, safe.y + 42}, 9).Fill(Rgb(0xffe08a));
    }
  const Vec2 middle{360, 690};
  pen.Glow(middle, 480, Rgb(0xffe27a, 0.9f));
  for (const auto& [radius, paint] : {std::pair(250.f, Gradient{Rgb(0xfff0a0), Rgb(0xa8590c)}),
                                      std::pair(212.f, Gradient{Rgb(0xc87c10), Rgb(0xffd75a)}),
                                      std::pair(176.f, Gradient{Rgb(0xffe88a), Rgb(0xd08210)})})
    pen.Disc(middle, radius).Body(paint, Rgb(0x6e3a06), 5);
  for (int i = 0; i < 20; ++i) pen.At(middle, 1, float(i) * 18).Disc({0, -231}, 9).Body(kGold, 3);
  for (int i = 0; i < 6; ++i)
    pen.At(middle, 1, float(i) * 60 + 30).Curve({{0, -30}, {0, -130}}).Line(Rgb(0x8a4c0a), 18);
  pen.Disc(middle, 46).Body(kGold, 5);
  pen.Block({-10, 700, 740, 870}).Body({Rgb(0x9a560e), Rgb(0x2a0f04)}, Rgb(0x4a2206), 5);
  Heap(pen, {60, 720}, 330, 170), Heap(pen, {670, 720}, 320, 210), Heap(pen, {360, 730}, 300, 60);
  Heap(pen, {120, 1150}, 460, 60), Heap(pen, {620, 1150}, 420, 70);
}

// --- The map ---

constexpr Vec2 kMap{720, 4550};
// The piggy's start, and then each step of the map. x counts from the middle, and y from the lower edge.
constexpr Vec2 kTrail[] = {{-30, 300},   {150, 540},   {-130, 740}, {30, 1010},  {200, 1290},
                           {-20, 1440},  {-210, 1600}, {0, 1880},   {215, 2150}, {60, 2310},
                           {-150, 2440}, {-215, 2640}, {10, 2910},  {215, 3180}, {90, 3340},
                           {-110, 3450}, {-220, 3630}, {-60, 3810}, {40, 4130}};

void Map(Bitmap& into, float) {
  Pen pen(into, kMap, Pen::Fit::Fill);
  pen.Block({0, 0, kMap.x, kMap.y}).Fill({Rgb(0x6fc8a0), Rgb(0x8fd848)});
  for (int i = 0; i < 22; ++i) {  // draws slopes that hardly stand out from the grass
    const float y = float(i) * 210;
    pen.Oval({i % 2 ? 620.f : 110.f, y + 90}, {400, 110}, i % 2 ? -8.f : 8.f)
        .Fill({Rgb(0xd8ff8a, 0.35f), Rgb(0x2c9440, 0.12f)});
  }
  std::vector<Vec2> trail{{360, kMap.y + 80}};
  for (const Vec2 stop : kTrail) trail.push_back({kMap.x / 2 + stop.x, kMap.y - stop.y});
  pen.Curve(trail).Line(Rgb(0x3f8a34), 92);
  pen.Curve(trail).Line(Rgb(0xa8743c), 80);
  pen.Curve(trail).Line(Rgb(0xf0d498), 66);
  const auto isFree = [&](Vec2 at, float room) {
    for (std::size_t i = 1; i < trail.size(); ++i) {
      const Vec2 way = trail[i] - trail[i - 1], off = at - trail[i - 1];
      const float part = std::clamp((off.x * way.x + off.y * way.y) / (way.x * way.x + way.y * way.y), 0.f, 1.f);
      if ((off - way * part).Length() < room) return false;
    }
    return true;
  };
  for (int i = 0; i < 260; ++i) {
    const Vec2 at{Chance(i) * 720, float(i) * kMap.y / 260};
    if (!isFree(at, 60)) continue;
    Flower(pen.At(at, 0.7f + Chance(i + 900) * 0.5f), kPetals[i % 3]);
  }
  for (int i = 0; i < 90; ++i) {
    const Vec2 foot{Chance(i + 300) * 760 - 20, 60 + float(i) * kMap.y / 90};
    if (!isFree(foot, 130)) continue;
    const float size = 0.8f + Chance(i + 500) * 0.5f;
    if (i % 4 == 3)
      Bush(pen.At({foot.x - 50 * size, foot.y - 46 * size}, size), kSummer);
    else
      Tree(pen.At({foot.x - 50 * size, foot.y - 126 * size}, size), kSummer);
  }
}

// --- Chests and buildings on the map ---

void Chest(Bitmap& into, bool isOpen) {
  constexpr Tone kWood{Rgb(0xd88a48), Rgb(0x9a5424), Rgb(0x4a220c)};
  Pen pen(into, {120, 120});
  pen.Oval({60, 108}, {52, 8}).Fill(Color{0, 0, 0, 0.25f});
  if (isOpen) {
    pen.Glow({60, 50}, 60, Rgb(0xfff0a0, 0.9f));
    pen.Blob({{14, 46}, {16, 20}, {40, 8}, {80, 8}, {104, 20}, {106, 46}, {60, 50}})
        .Body({kWood.dark, kWood.base}, kWood.dark, 4);
    for (const auto& at : {Vec2{34, 52}, Vec2{86, 52}, Vec2{60, 44}, Vec2{46, 58}, Vec2{74, 58}})
      pen.Disc(at, 13).Body({Rgb(0xfff3b0), Rgb(0xf0a012)}, kGold.dark, 3);
  } else {
    pen.Blob({{12, 60}, {14, 36}, {34, 22}, {86, 22}, {106, 36}, {108, 60}, {60, 64}}).Body(kWood, 4);
  }
  pen.Block({10, 58, 100, 48}, 8).Body(kWood, 4);
  for (const float x : {22.f, 84.f}) {
    pen.Block({x, 58, 14, 48}).Fill({kGold.light, kGold.base});
    if (!isOpen) pen.Block({x, 24, 14, 34}).Fill({kGold.light, kGold.base});
  }
  pen.Block({10, 56, 100, 9}, 3).Body(kGold, 2.5f);
  pen.Block({48, 54, 24, 26}, 6).Body(kGold, 3);
  pen.Disc({60, 65}, 4).Fill(kGold.dark);
}
void ChestClosed(Bitmap& into, float) { Chest(into, false); }
void ChestOpen(Bitmap& into, float) { Chest(into, true); }

constexpr Vec2 kHouse{260, 260};
constexpr Color kInkBrown = Rgb(0x4a220c);

void Window(Pen pen, Color frame) {  // draws into an area of 40 x 40 units
  pen.Block({2, 2, 36, 36}, 5).Body({Rgb(0xfff4b0), Rgb(0xffc84a)}, frame, 4);
  pen.Curve({{20, 3}, {20, 37}}).Line(frame, 3);
  pen.Curve({{3, 20}, {37, 20}}).Line(frame, 3);
}
void Door(Pen pen, const Tone& tone) {  // draws into an area of 50 x 70 units
  pen.Blob({{3, 69}, {3, 24}, {12, 7}, {25, 2}, {38, 7}, {47, 24}, {47, 69}, {25, 70}}).Body(tone, 4);
  pen.Disc({38, 40}, 3.5f).Fill(kGold.light);
}
void Ground(Pen& pen) { pen.Oval({130, 238}, {122, 18}).Fill({Rgb(0x2c7a34, 0.55f), Rgb(0x2c7a34, 0.2f)}); }

void StrawHut(Bitmap& into, float) {
  Pen pen(into, kHouse);
  Ground(pen);
  pen.Block({66, 130, 128, 106}, 10).Body({Rgb(0xffe9a0), Rgb(0xd8a648)}, kInkBrown, 4);
  Door(pen.At({105, 166}, 1), {Rgb(0xb8743c), Rgb(0x8a4a22), kInkBrown});
  pen.Blob({{130, 40},
            {170, 70},
            {226, 146},
            {206, 160},
            {180, 150},
            {156, 164},
            {130, 152},
            {104, 164},
            {80, 150},
            {54, 160},
            {34, 146},
            {90, 70}})
      .Body({Rgb(0xffe27a), Rgb(0xd89028)}, kInkBrown, 4);
  for (const float x : {-56.f, -28.f, 0.f, 28.f, 56.f})
    pen.Curve({{130 + x * 0.3f, 74}, {130 + x, 138}}).Line(Rgb(0x9a5c14, 0.6f), 4);
}
void WoodenHouse(Bitmap& into, float) {
  Pen pen(into, kHouse);
  Ground(pen);
  pen.Block({168, 44, 26, 60}, 3).Body(kGrey, 4);
  pen.Block({48, 116, 164, 120}, 4).Body({Rgb(0xe0a060), Rgb(0xb06c34)}, kInkBrown, 4);
  for (float y = 140; y < 230; y += 24) pen.Curve({{50, y}, {210, y}}).Line(kInkBrown.WithAlpha(0.45f), 3);
  pen.Corners({{130, 34}, {238, 124}, {22, 124}}).Body({Rgb(0xff8a5a), Rgb(0xc03c34)}, Rgb(0x5e1420), 5);
  Window(pen.At({62, 150}, 1), kInkBrown), Window(pen.At({160, 150}, 1), kInkBrown);
  Door(pen.At({106, 166}, 1), kGreen);
  pen.Disc({130, 92}, 15).Body({Rgb(0xfff4b0), Rgb(0xffc84a)}, kInkBrown, 4);
}
void BrickHouse(Bitmap& into, float) {
  Pen pen(into, kHouse);
  Ground(pen);
  pen.Block({36, 96, 188, 140}, 4).Body({Rgb(0xf08a6a), Rgb(0xb8443c)}, Rgb(0x5e1420), 4);
  for (int row = 0; row < 7; ++row)
    for (int i = 0; i < 5; ++i)
      pen.Block({42 + float(i) * 38 + (row % 2 ? 12.f : 0.f), 102 + float(row) * 19, 22, 10}, 2)
          .Fill(Rgb(0xffb494, 0.4f));
  pen.Corners({{60, 26}, {200, 26}, {242, 102}, {18, 102}}).Body(kBlue, 5);
  pen.Corners({{130, 20}, {172, 78}, {88, 78}}).Body({Rgb(0xfff4e0), Rgb(0xe8c8a8)}, kBlue.dark, 4);
  pen.Disc({130, 58}, 10).Body({Rgb(0xfff4b0), Rgb(0xffc84a)}, kInkBrown, 3);
  for (const float x : {50.f, 170.f})
    Window(pen.At({x, 112}, 1), Rgb(0xfff4e0)), Window(pen.At({x, 176}, 1), Rgb(0xfff4e0));
  Window(pen.At({110, 108}, 1), Rgb(0xfff4e0));
  Door(pen.At({102, 158}, 1.12f), {Rgb(0xd3a2ff), Rgb(0x8c4be8), Rgb(0x3a1670)});
}
void BankPalace(Bitmap& into, float) {
  Pen pen(into, kHouse);
  const Gradient marble{Rgb(0xffffff), Rgb(0xe8d0b8)};
  const Color edge = Rgb(0x7a4a1a);
  Ground(pen);
  for (const float x : {34.f, 226.f}) {  // draws two towers
    pen.Block({x - 24, 92, 48, 144}, 3).Body(marble, edge, 4);
    pen.Blob({{x, 40}, {x + 12, 60}, {x + 30, 78}, {x + 28, 94}, {x - 28, 94}, {x - 30, 78}, {x - 12, 60}})
        .Body(kGold, 4);
    Window(pen.At({x - 14, 118}, 0.7f), edge);
  }
  pen.Block({50, 112, 160, 112}, 2).Body({Rgb(0xc8a0e8), Rgb(0x6a3fb0)}, edge, 4);
  Door(pen.At({105, 156}, 1), kRed);
  for (const float x : {60.f, 88.f, 158.f, 186.f}) pen.Block({x, 114, 15, 108}, 3).Body(marble, edge, 3);
  pen.Corners({{130, 26}, {222, 112}, {38, 112}}).Body(kGold, 5);
  pen.Disc({130, 82}, 21).Body({Rgb(0xd3a2ff), Rgb(0x6a3fb0)}, kGold.dark, 3);
  DrawPigHead(pen.At({113, 64}, 0.34f), kPigSkin);
  for (int i = 0; i < 2; ++i)
    pen.Block({34 - float(i) * 14, 220 + float(i) * 11, 192 + float(i) * 28, 12}, 3).Body(marble, edge, 3);
}

constexpr NamedPicture kPictures[] = {
    {"stage_10001", kScreen, Day},
    {"stage_10001_free", kScreen, Sunset},
    {"stage_10001_super", kScreen, Vault},
    {"map_10001", kMap, Map},
    {"chest_closed", {120, 120}, ChestClosed},
    {"chest_open", {120, 120}, ChestOpen},
    {"building_1", kHouse, StrawHut},
    {"building_2", kHouse, WoodenHouse},
    {"building_3", kHouse, BrickHouse},
    {"building_4", kHouse, BankPalace},
};

}  // namespace

std::span<const NamedPicture> PiggyPlaces() { return kPictures; }
