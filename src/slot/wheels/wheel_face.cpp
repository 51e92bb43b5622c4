#include "slot/wheels/wheel_face.h"

#include <cmath>

#include "engine/draw/art.h"
#include "engine/draw/figures.h"
#include "engine/draw/pen.h"
#include "engine/draw/rows.h"

namespace {

constexpr float kSize = 660, kMiddle = kSize / 2, kRadius = 300, kRim = 22;

float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
// Returns a point of the picture. `degrees`: counter-clockwise from the top. `far`: distance from the centre.
Vec2 At(float degrees, float far) {
  return {kMiddle - far * std::sin(Radians(degrees)), kMiddle - far * std::cos(Radians(degrees))};
}

// Draws a picture onto another one, turned counter-clockwise. Several threads call this at the same time.
void PutTurned(Bitmap& into, const Bitmap& picture, Vec2 middle, float degrees) {
  if (picture.Empty()) return;
  const float c = std::cos(Radians(degrees)), s = std::sin(Radians(degrees));
  const float reach = std::hypot(float(picture.width), float(picture.height)) / 2;
  const auto pixel = [&](int x, int y) {
    const bool isInside = x >= 0 && y >= 0 && x < picture.width && y < picture.height;
    return isInside ? picture.Row(y)[x] : Pixel(0);
  };
  const auto mix = [](Pixel a, Pixel b, float part) {
    const int of = int(part * 255);
    return Scaled(a, 255 - of) + Scaled(b, of);
  };
  for (int y = std::max(0, int(middle.y - reach)); y < std::min(into.height, int(middle.y + reach) + 1); ++y)
    for (int x = std::max(0, int(middle.x - reach)); x < std::min(into.width, int(middle.x + reach) + 1); ++x) {
      const float dx = float(x) + 0.5F - middle.x, dy = float(y) + 0.5F - middle.y;
      const float u = c * dx - s * dy + float(picture.width) / 2 - 0.5F;
      const float v = s * dx + c * dy + float(picture.height) / 2 - 0.5F;
      if (u < -1 || v < -1 || u > float(picture.width) || v > float(picture.height)) continue;
      const int i = int(std::floor(u)), j = int(std::floor(v));
      const float across = u - float(i), down = v - float(j);
      const Pixel above = mix(pixel(i, j), pixel(i + 1, j), across);
      const Pixel below = mix(pixel(i, j + 1), pixel(i + 1, j + 1), across);
      into.Row(y)[x] = Over(mix(above, below, down), into.Row(y)[x]);
    }
}

// Draws a sector as a triangle. Only the part inside the wheel is visible.
void DrawSector(Pen& pen, const WheelSector& sector, float at, bool isDark) {
  constexpr float kFarRadius = 2 * kRadius;
  const float half = sector.degrees / 2;
  const Color* const dye = DyeOf(sector.tone);
  const Color color = dye ? *dye : palette::kBlue.base;
  pen.Corners({{kMiddle, kMiddle}, At(at - half, kFarRadius), At(at, kFarRadius), At(at + half, kFarRadius)})
      .Body({Lighter(color, 0.15F), isDark ? Darker(color, 0.3F) : color}, Darker(color, 0.6F), 2);
}

struct Prize {
  Bitmap picture;
  Vec2 middle;
  float degrees;
};
std::vector<Prize> PrizesOf(const WheelSector& sector, float at, float scale) {
  constexpr float kMinDegrees = 16, kMinDegreesForLong = 28, kStartRadius = 262, kMaxWidth = 84;
  constexpr std::size_t kShortLength = 5;  // longer texts are written across a sector only if the sector is wide
  std::vector<Prize> prizes;
  float far = kStartRadius;
  for (const std::string& figure : sector.figures) {
    const float side = std::min(kMaxWidth, 0.95F * 2 * far * std::sin(Radians(sector.degrees / 2)));
    prizes.push_back({DrawFigure(figure, side * scale), At(at, far - side / 2 + 26) * scale, at});
    far -= side;
  }
  if (sector.words.empty()) return prizes;
  const bool isAlong = sector.degrees < (sector.words.size() > kShortLength ? kMinDegreesForLong : kMinDegrees);
  const float width = 2 * far * std::sin(Radians(sector.degrees / 2));
  const float high = sector.figures.empty() ? 70 : 44;
  const Vec2 room = isAlong ? Vec2{128, std::min(width * 0.8F, high)} : Vec2{std::min(width * 0.8F, 130.F), high};
  Bitmap words(int(room.x * scale) + 2, int(room.y * scale) + 2);
  PutWords(words, sector.words, {float(words.width) / 2, float(words.height) / 2}, room * scale);
  prizes.push_back({std::move(words), At(at, isAlong ? far - room.x / 2 + 22 : far - room.y / 2 + 14) * scale,
                    isAlong ? at + 90 : at});
  return prizes;
}

void Draw(Bitmap& into, const std::vector<WheelSector>& sectors) {
  const float scale = float(std::min(into.width, into.height)) / kSize;
  const std::vector<float> angles = AnglesOf(sectors);
  {
    Pen pen(into, {kSize, kSize});
    pen.Disc({kMiddle, kMiddle}, kRadius).Clip();
    for (std::size_t i = 0; i < sectors.size(); ++i) DrawSector(pen, sectors[i], angles[i], i % 2 == 1);
    pen.Unclip();
    pen.Disc({kMiddle, kMiddle}, kRadius + kRim / 2).Line(palette::kGold.dark, kRim + 6);
    pen.Disc({kMiddle, kMiddle}, kRadius + kRim / 2).Line(palette::kGold.base, kRim);
    for (const float peg : PegsOf(sectors))
      pen.Disc(At(peg, kRadius + kRim / 2), 7).Body(Rgb(0xffffff), palette::kGold.dark, 2);
  }
  std::vector<std::vector<Prize>> prizes(sectors.size());
  EachPart(int(sectors.size()), [&](int part) {
    const auto i = std::size_t(part);
    prizes[i] = PrizesOf(sectors[i], angles[i], scale);
  });
  for (const std::vector<Prize>& ofSector : prizes)
    for (const Prize& prize : ofSector) PutTurned(into, prize.picture, prize.middle, prize.degrees);
}

}  // namespace

std::vector<float> AnglesOf(const std::vector<WheelSector>& sectors) {
  std::vector<float> angles;
  for (std::size_t i = 0; i < sectors.size(); ++i)
    angles.push_back(i == 0 ? 0 : angles.back() + (sectors[i - 1].degrees + sectors[i].degrees) / 2);
  return angles;
}

std::vector<float> PegsOf(const std::vector<WheelSector>& sectors) {
  std::vector<float> pegs = AnglesOf(sectors);
  for (std::size_t i = 0; i < pegs.size(); ++i) pegs[i] += sectors[i].degrees / 2;
  return pegs;
}

AssetRef<Sprite> WheelFace(const std::string& name, std::vector<WheelSector> sectors) {
  return MakeSprite(name, {kSize, kSize},
                    ArtByRule([sectors = std::move(sectors)](Bitmap& into, float) { Draw(into, sectors); }));
}
