// Draws the pictures of the dream town: the towns' landscapes, their cards, and the boxes.

#include "engine/draw/art.h"
#include "engine/draw/figures.h"
#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"
#include "features/dream_town/dream_panels.h"

namespace {

struct Land {
  Color high, low;          // colours of the sky, at its top and at its bottom
  Color far, middle, near;  // colours of the hills, from back to front
  Color way;
  bool isNight;
  const char* sight;  // the town's best-known sight, drawn on its card
};
constexpr Land kLands[] = {
    {Rgb(0x4aa8f0), Rgb(0xcdefff), Rgb(0x3f8fd0), Rgb(0x2f76bd), Rgb(0xe8cf8a), Rgb(0xf7e6b5), false, "🗼"},
    {Rgb(0x6fc3f5), Rgb(0xe9fbff), Rgb(0x9fd77a), Rgb(0x74bf55), Rgb(0x4fa343), Rgb(0xe9d9a4), false, "⛪"},
    {Rgb(0xf39a4a), Rgb(0xffe3a8), Rgb(0xe0a25c), Rgb(0xd18c45), Rgb(0xe9b768), Rgb(0xf8d99a), false, "🕌"},
    {Rgb(0x5d86c9), Rgb(0xdcebfb), Rgb(0xb7cdea), Rgb(0xd5e4f5), Rgb(0xf1f7ff), Rgb(0xc3d6ee), false, "🏰"},
    {Rgb(0x2f9a8a), Rgb(0xc9f2c4), Rgb(0x3f9a5e), Rgb(0x2b7d4a), Rgb(0x1f6339), Rgb(0xb99a63), false, "🏯"},
    {Rgb(0x4a3fa8), Rgb(0xf3a6d8), Rgb(0xd9b8f2), Rgb(0xe9d2fa), Rgb(0xf8ecff), Rgb(0xcdb2ee), true, "🎡"},
    {Rgb(0x1b1250), Rgb(0x7a3fa0), Rgb(0x5a3790), Rgb(0x44297a), Rgb(0x331c62), Rgb(0xf0c45a), true, "👑"}};

// The landscape on pictures that show no single town, but advertise the whole season.
constexpr Land kAllTowns = {Rgb(0x5a6be0), Rgb(0xffd9b0), Rgb(0x8a7fd8), Rgb(0x6aa86a),
                            Rgb(0x4f9350), Rgb(0xf0d9a0), false,         "🏰"};

// `foot`: height at which the sky ends and the hills begin.
void DrawLand(Pen& pen, const Land& land, Vec2 size, float foot) {
  const float w = size.x, h = size.y;
  pen.Block({0, 0, w, h}).Fill({land.high, land.low});
  pen.Glow({w * 0.8F, foot * 0.78F}, w * 0.3F, land.isNight ? Rgb(0xffffff, 0.35F) : Rgb(0xfff3b0, 0.9F));
  pen.Disc({w * 0.8F, foot * 0.78F}, w * 0.07F).Fill(land.isNight ? Rgb(0xf4efff) : Rgb(0xfff6c9));
  const auto hills = [&](float top, float rise, Color color) {
    const Vec2 ridge[] = {
        {-w * 0.2F, top + rise},       {w * 0.12F, top},     {w * 0.4F, top + rise}, {w * 0.7F, top + rise * 0.2F},
        {w * 1.2F, top + rise * 0.9F}, {w * 1.3F, h * 1.2F}, {-w * 0.3F, h * 1.2F}};
    pen.Blob(ridge).Fill({Lighter(color, 0.12F), Darker(color, 0.12F)});
  };
  hills(foot, w * 0.1F, land.far);
  hills(foot + w * 0.14F, w * 0.07F, land.middle);
  hills(foot + w * 0.3F, w * 0.05F, land.near);
}

template <int number>
void DrawGround(Bitmap& into, float) {
  constexpr Vec2 kSize{720, 1560};
  constexpr float kFoot = 430;
  const Land& land = kLands[number - 1];
  Pen pen(into, kSize, Pen::Fit::Fill);
  DrawLand(pen, land, kSize, kFoot);
  // Draws the town's square, with ways from it to all houses.
  pen.Curve({{146, 640}, {300, 720}, {360, 790}, {420, 720}, {574, 640}}).Line(land.way, 34);
  pen.Curve({{216, 850}, {300, 830}, {360, 790}, {420, 830}, {504, 850}}).Line(land.way, 34);
  pen.Curve({{360, 600}, {360, 790}, {350, 1000}}).Line(land.way, 40);
  pen.Oval({360, 790}, {78, 36}).Body(land.way, Darker(land.way, 0.2F));
}

void DrawCard(Bitmap& into, const Land& land) {
  constexpr Vec2 kSize{200, 200};
  Pen pen(into, kSize);
  pen.Block({4, 4, 192, 192}, 26).Clip();
  DrawLand(pen, land, kSize, 70);
  pen.Unclip();
  pen.Block({4, 4, 192, 192}, 26).Line(Rgb(0xffe27a), 6);
  const float side = float(std::min(into.width, into.height)) * 0.66F;
  PutMiddle(into, DrawFigure(land.sight, side), {float(into.width) / 2, float(into.height) * 0.54F});
}
// The picture on a town's card. `name` is a path that ends with the town's number.
AssetRef<Sprite> Card(std::string_view name) {
  const std::size_t slash = name.rfind('/');
  if (slash == name.npos || !name.starts_with("modules_builddream_")) return nullptr;
  const int number = std::atoi(std::string(name.substr(slash + 1)).c_str());
  if (number < 1 || number > int(std::size(kLands))) return nullptr;
  const Land& land = name.substr(0, slash).ends_with("exhibition") ? kAllTowns : kLands[number - 1];
  return MakeSprite(std::string(name), {200, 200}, ArtByRule([&land](Bitmap& into, float) { DrawCard(into, land); }));
}

template <const char* kFigure>
void Draw(Bitmap& into, float scale) {
  into = StandInSprite(kFigure)->art->Draw(into.width, into.height, scale);
}
constexpr char kWood[] = "📦", kSilver[] = "chest/white", kGold[] = "chest/gold", kRoyal[] = "chest/purple",
               kWild[] = "🌈", kPoint[] = "crown";
constexpr Vec2 kThing{110, 110}, kScreen{720, 1560};
constexpr NamedPicture kPictures[] = {
    {"goods_6_100011", kThing, Draw<kWood>},
    {"goods_6_100012", kThing, Draw<kSilver>},
    {"goods_6_100013", kThing, Draw<kGold>},
    {"goods_6_100014", kThing, Draw<kRoyal>},
    {"goods_6_100015", kThing, Draw<kWild>},
    {"goods_6_100016", kThing, Draw<kPoint>},
    {"dream_ground_1", kScreen, DrawGround<1>},
    {"dream_ground_2", kScreen, DrawGround<2>},
    {"dream_ground_3", kScreen, DrawGround<3>},
    {"dream_ground_4", kScreen, DrawGround<4>},
    {"dream_ground_5", kScreen, DrawGround<5>},
    {"dream_ground_6", kScreen, DrawGround<6>},
    {"dream_ground_7", kScreen, DrawGround<7>},
    // Stars that the player hasn't won yet. Every two towns share a colour.
    {"dream_unlit_1", kThing, [](Bitmap& b, float) { shapes::Star(b, palette::kGrey); }},
    {"dream_unlit_2", kThing, [](Bitmap& b, float) { shapes::Star(b, palette::kBlue); }},
    {"dream_unlit_3", kThing, [](Bitmap& b, float) { shapes::Star(b, palette::kPurple); }}};

}  // namespace

void AddDreamArt() {
  AddPictures(kPictures);
  AddPictures(Card);
}
