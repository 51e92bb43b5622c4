#include "features/lobby/lobby_skins.h"

#include "engine/draw/art.h"
#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"
#include "ui/widgets/skin/auto_skin_change.h"

using namespace palette;

namespace {

enum class Side { Top, Low };

// Returns a strip along the bar. `from`: the strip's distance from the edge beside the machines.
Box EdgeOf(Box bar, Side side, float from, float width) {
  return {bar.x, side == Side::Top ? bar.height - from - width : from, bar.width, width};
}

template <Side side, std::uint32_t ground, std::uint32_t edge, int width>
void DrawBar(Bitmap& into, float scale) {
  const Box all{0, 0, float(into.width), float(into.height)};
  FillRound(into, all, 0, Rgb(ground));
  FillRound(into, EdgeOf(all, side, 0, float(width) * scale), 0, Rgb(edge));
}

// A bar of the lounge members' lobby: black lacquer with golden fans along the edge.
template <Side side>
void DrawMemberBar(Bitmap& into, float scale) {
  constexpr float kFan = 48, kRib = 12, kEdge = 6, kGap = 4, kLine = 2;
  const Box all{0, 0, float(into.width) / scale, float(into.height) / scale};
  Pen pen(into, {all.width, all.height}, Pen::Fit::Fill);
  pen.Block(all).Fill({Rgb(0x33261a), Rgb(0x0d0906)});
  const float rim = side == Side::Top ? all.height : 0;
  for (float x = all.width / 2 - std::ceil(all.width / 4 / kFan) * 2 * kFan; x < all.width + kFan; x += 2 * kFan)
    for (float radius = kRib; radius <= kFan; radius += kRib)
      pen.Disc({x, rim}, radius).Line(kGold.base.WithAlpha(0.22F), 1.5F);
  pen.Block(EdgeOf(all, side, 0, kEdge)).Fill({kGold.light, kGold.dark});
  pen.Block(EdgeOf(all, side, kEdge + kGap, kLine)).Fill(kGold.base);
}

// A wall of padded leather, with pads of the size kPad. Padding() returns how far the leather stands out at a point:
// from 0 at the seams to 1.
constexpr Vec2 kPad{120, 150};
float Padding(Vec2 at) {
  constexpr float kHalfTurn = std::numbers::pi_v<float>;
  const float u = at.x / kPad.x + at.y / kPad.y, v = at.x / kPad.x - at.y / kPad.y;
  return std::sqrt(std::abs(std::sin(kHalfTurn * u) * std::sin(kHalfTurn * v)));
}

// The wall of the members' lobby: padded leather with golden studs, lit from above.
void DrawMemberWall(Bitmap& into, float scale) {
  constexpr Color kSeam = Rgb(0x06120f), kLeather = Rgb(0x14604a);
  constexpr float kStep = 3, kShine = 1.6F, kDarkness = 0.75F, kStud = 4.5F;
  const float width = float(into.width) / scale, height = float(into.height) / scale;
  for (int y = 0; y < into.height; ++y)
    for (int x = 0; x < into.width; ++x) {
      const Vec2 at{float(x) / scale - width / 2, float(y) / scale};
      const float stands = Padding(at), faces = Padding({at.x, at.y + kStep}) - stands;
      const float away = std::hypot(at.x / width, at.y / height - 0.35F);
      const float light = std::clamp(stands * 0.55F + faces * kShine + 0.12F, 0.F, 1.F);
      into.Row(y)[x] = PixelOf(Darker(Lerp(kSeam, kLeather, light), std::min(1.F, away * kDarkness)));
    }
  Pen pen(into, {width, height}, Pen::Fit::Fill);
  const int across = int(width / kPad.x) + 1;
  for (int row = 0; float(row) * kPad.y / 2 < height; ++row)
    for (int i = -across; i <= across; ++i)
      pen.Disc({width / 2 + kPad.x * (float(i) + float(row % 2) / 2), float(row) * kPad.y / 2}, kStud)
          .Body({kGold.base, kGold.dark}, Rgb(0x1a0f02), 1.5F);
}

// Draws the lobby's background for a season: a wall with figures in three sizes, such as snowflakes.
void DrawFestiveWall(Bitmap& into, float scale, const Tone& tone, const char* picture) {
  constexpr float kFigureDistance = 118, kSmallestFigure = 34, kSizeStep = 18;
  constexpr int kSizes = 3, kAlpha = 72;
  shapes::Backdrop(into, &tone);
  Bitmap figures[kSizes];
  for (int size = 0; size < kSizes; ++size) {
    const int width = int((kSmallestFigure + kSizeStep * float(size)) * scale);
    figures[size] = StandInSprite(picture)->art->Draw(width, width, scale);
    for (Pixel& pixel : figures[size].pixels) pixel = Scaled(pixel, kAlpha);
  }
  for (int row = 0; float(row) * kFigureDistance < float(into.height) / scale + kFigureDistance; ++row)
    for (int column = 0; float(column) * kFigureDistance < float(into.width) / scale + kFigureDistance; ++column) {
      const Bitmap& figure = figures[(row * 2 + column * 5) % kSizes];
      const float x = (float(column) - float(row % 2) / 2) * kFigureDistance * scale,
                  y = float(row) * kFigureDistance * scale;
      into.Put(figure, int(x) - figure.width / 2, int(y) - figure.height / 2);
    }
}

constexpr Vec2 kWallSize{720, 1560}, kTopBarSize{720, 150}, kBottomBarSize{720, 136};
constexpr NamedPicture kPictures[] = {
    {"lobby_wall", kWallSize, [](Bitmap& into, float) { shapes::Backdrop(into); }},
    {"lobby_wall_fest", kWallSize, [](Bitmap& into, float scale) { DrawFestiveWall(into, scale, kPurple, "🎈"); }},
    {"lobby_wall_winter", kWallSize, [](Bitmap& into, float scale) { DrawFestiveWall(into, scale, kBlue, "❄"); }},
    {"lobby_wall_spring", kWallSize, [](Bitmap& into, float scale) { DrawFestiveWall(into, scale, kRed, "🌸"); }},
    {"lobby_top", kTopBarSize, DrawBar<Side::Top, 0x1b0b38, 0xf9b320, 4>},
    {"lobby_low", kBottomBarSize, DrawBar<Side::Low, 0x1b0b38, 0xf9b320, 4>},
    {"lobby_low_halloween", kBottomBarSize, DrawBar<Side::Low, 0x3a1036, 0xff8426, 6>},
    {"lobby_low_winter", kBottomBarSize, DrawBar<Side::Low, 0x10305c, 0xe8f6ff, 8>},
    {"lobby_low_spring", kBottomBarSize, DrawBar<Side::Low, 0x5c1020, 0xffc94a, 6>},
    {"member_wall", kWallSize, DrawMemberWall},
    {"member_top", kTopBarSize, DrawMemberBar<Side::Top>},
    {"member_low", kBottomBarSize, DrawMemberBar<Side::Low>},
};

}  // namespace

void AddLobbySkins() { AddPictures(kPictures); }

void ChangeWithLounge(Node& place) {
  for (Image* const ground : place.GetAllBelow<Image>(Inactive::Include))
    if (ground->sprite && ground->sprite->name.starts_with("lobby_"))
      AutoSkinChange::AddTo(*ground, EnumSkinType::Lobby);
}
