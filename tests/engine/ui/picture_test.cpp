#include "engine/picture.h"

#include <SDL_render.h>
#include <pthread.h>

#include <filesystem>

#include "engine/draw/art.h"
#include "engine/draw/canvas.h"
#include "engine/draw/palette.h"
#include "engine/draw/studio.h"
#include "engine/stand_ins.h"
#include "engine/ui.h"
#include "engine/ui/house.h"
#include "engine/ui/magnifier.h"
#include "world.h"

// Turns off a false warning of ThreadSanitizer: SDL protects its list of pixel formats with a lock that ThreadSanitizer
// doesn't recognise.
extern "C" const char* __tsan_default_suppressions() { return "called_from_lib:libSDL2-2.0.so.0"; }

namespace {

struct Pictures : World {
  static constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};
  Node* canvas = AddCanvas("screen");
  Picture picture{360, 780};  // half as wide and half as high as the screen in the interface's units

  Image* Plain(Node* parent, Vec2 at, Vec2 size, Color color) {
    Image* image = AddImage(parent, "plain", size);
    image->node->anchoredPosition = at;
    image->color = color;
    return image;
  }
  // Returns the colour of the picture at this position in the world.
  Color At(Vec2 world) { return picture.At(int(180 + world.x / 2), int(390 - world.y / 2)); }
};

MATCHER_P(Looks, color, "") {
  return std::abs(arg.r - color.r) < 0.03f && std::abs(arg.g - color.g) < 0.03f && std::abs(arg.b - color.b) < 0.03f;
}

TEST_F(Pictures, LaterSiblingsCoverAndMasksCut) {
  Plain(canvas, {0, 0}, {200, 200}, kRed);
  Image* window = Plain(canvas, {50, 0}, {100, 100}, kGreen);
  window->node->Add<Mask>();
  Plain(window->node, {50, 0}, {100, 40}, kBlue);
  EXPECT_THAT(At({-50, 0}), Looks(kRed));
  EXPECT_THAT(At({20, 0}), Looks(kGreen));
  EXPECT_THAT(At({80, 0}), Looks(kBlue));
  EXPECT_THAT(At({120, 0}), testing::Not(Looks(kBlue)));
  window->node->Get<Mask>()->showGraphic = false;
  EXPECT_THAT(At({20, 0}), Looks(kRed));
}

TEST_F(Pictures, OpacitiesMultiplyAndFilledImagesShowAPart) {
  Plain(canvas, {0, 0}, {400, 400}, {0, 0, 0, 1});
  Node* group = Node::Create("group", canvas);
  group->Add<CanvasGroup>()->alpha = 0.5f;
  Image* bar = Plain(group, {0, 0}, {200, 20}, {1, 1, 1, 0.5f});
  EXPECT_THAT(At({0, 0}), Looks(Color{0.25f, 0.25f, 0.25f, 1}));
  group->Get<CanvasGroup>()->alpha = 1, bar->color = kGreen;
  bar->SetFill(0.25f);
  EXPECT_THAT(At({-60, 0}), Looks(kGreen));
  EXPECT_THAT(At({-40, 0}), Looks(Color{0, 0, 0, 1}));
  bar->node->sizeDelta = {200, 200};
  bar->fillMethod = Image::FillMethod::Radial360;  // fills the image clockwise, beginning at the bottom
  bar->SetFill(0.25f);
  EXPECT_THAT(At({-50, -50}), Looks(kGreen));
  for (Vec2 other : {Vec2{50, -50}, Vec2{50, 50}, Vec2{-50, 50}}) EXPECT_THAT(At(other), Looks(Color{0, 0, 0, 1}));
}

// Fills a part of a square image. `shown`: which quarters are filled: upper left, upper right, lower left, lower right
TEST_F(Pictures, AFilledImageBeginsAtItsOrigin) {
  using enum Image::FillMethod;
  Plain(canvas, {0, 0}, {400, 400}, {0, 0, 0, 1});
  Image* const image = Plain(canvas, {0, 0}, {200, 200}, kGreen);
  const struct {
    Image::FillMethod method;
    int origin;
    bool clockwise;
    float part;
    std::string_view shown;
  } cases[] = {
      {Horizontal, 0, true, 0.5F, "O.O."}, {Horizontal, 1, true, 0.5F, ".O.O"}, {Vertical, 0, true, 0.5F, "..OO"},
      {Vertical, 1, true, 0.5F, "OO.."},   {Radial360, 0, true, 0.25F, "..O."}, {Radial360, 1, true, 0.25F, "...O"},
      {Radial360, 2, true, 0.25F, ".O.."}, {Radial360, 3, true, 0.25F, "O..."}, {Radial360, 0, false, 0.25F, "...O"},
      {Radial360, 2, true, 0.75F, ".OOO"}, {Radial360, 2, false, 0.5F, "O.O."}, {Radial180, 0, true, 0.5F, "O.O."},
      {Radial180, 1, true, 0.5F, "..OO"},  {Radial180, 2, true, 0.5F, ".O.O"},  {Radial180, 0, false, 0.5F, ".O.O"},
      {Radial90, 0, true, 0.6F, "OOO."},   {Radial90, 0, false, 0.4F, "...O"},  {Radial360, 0, true, 0, "...."},
      {Radial360, 0, true, 1, "OOOO"},
  };
  for (const auto& each : cases) {
    image->fillMethod = each.method, image->fillOrigin = each.origin, image->clockwise = each.clockwise;
    image->SetFill(each.part);
    std::string shown;
    for (const Vec2 corner : {Vec2{-50, 60}, Vec2{50, 60}, Vec2{-50, -40}, Vec2{50, -40}})
      shown += At(corner).g > 0.5F ? 'O' : '.';
    EXPECT_EQ(shown, each.shown) << "method " << int(each.method) << " from " << each.origin
                                 << (each.clockwise ? " clockwise " : " back ") << each.part;
  }
}

// When a picture with a frame is enlarged, the frame must keep its width.
TEST_F(Pictures, StretchedImagesKeepTheirFrameOrTheirProportions) {
  constexpr float kSide = 100, kBorder = 20;
  auto framed = std::make_shared<Sprite>(*MakeSprite("framed", {kSide, kSide}, ArtByRule([](Bitmap& into, float) {
                                                       const int border = into.width / 5;
                                                       for (int y = 0; y < into.height; ++y)
                                                         for (int x = 0; x < into.width; ++x) {
                                                           const int edge = std::min(
                                                               {x, y, into.width - 1 - x, into.height - 1 - y});
                                                           into.Row(y)[x] = edge < border ? 0xffff0000 : 0xff00ff00;
                                                         }
                                                     })));
  framed->left = framed->right = framed->top = framed->bottom = kBorder;
  Plain(canvas, {0, 0}, {700, 700}, kBlue);
  Image* const image = Plain(canvas, {0, 0}, {600, 300}, {});
  image->sprite = framed;
  EXPECT_THAT(At({-200, 0}), Looks(kRed)) << "the frame has grown with it";
  EXPECT_THAT(At({-160, 0}), Looks(kGreen));
  image->type = Image::Type::Sliced;
  EXPECT_THAT(At({-290, 0}), Looks(kRed));
  EXPECT_THAT(At({0, 140}), Looks(kRed));
  for (const Vec2 inside : {Vec2{-270, 0}, Vec2{270, 0}, Vec2{0, 120}, Vec2{0, -120}})
    EXPECT_THAT(At(inside), Looks(kGreen)) << inside.x << " " << inside.y;
  image->type = Image::Type::Simple, image->keepAspect = true;
  EXPECT_THAT(At({-200, 0}), Looks(kBlue)) << "it is as wide as it is high";
  EXPECT_THAT(At({-140, 0}), Looks(kRed));
  EXPECT_THAT(At({0, 140}), Looks(kRed));
}

TEST_F(Pictures, ImagesAreDrawnRotatedAndMirrored) {
  // A picture whose upper left quarter is red, so that rotated and mirrored copies look different.
  Image* const flag = Plain(canvas, {0, 0}, {200, 200}, {});
  flag->sprite = MakeSprite("flag", {100, 100}, ArtByRule([](Bitmap& into, float) {
                              for (int y = 0; y < into.height; ++y)
                                for (int x = 0; x < into.width; ++x)
                                  into.Row(y)[x] = y < into.height / 2 && x < into.width / 2 ? 0xffff0000 : 0xff00ff00;
                            }));
  const struct {
    Vec3 scale;
    float turn;
    Vec2 red;
  } cases[] = {{{1, 1, 1}, 0, {-50, 50}},   {{-1, 1, 1}, 0, {50, 50}},      {{1, -1, 1}, 0, {-50, -50}},
               {{1, 1, 1}, 90, {-50, -50}}, {{1, 1, 1}, -90, {50, 50}},     {{1, 1, 1}, 180, {50, -50}},
               {{-1, 1, 1}, 90, {-50, 50}}, {{0.5F, 0.5F, 1}, 0, {-25, 25}}};
  for (const auto& [scale, turn, red] : cases) {
    flag->node->scale = scale, flag->node->rotation.z = turn;
    for (const Vec2 side : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}}) {
      const Vec2 at = red * side;
      EXPECT_THAT(At(at), Looks(at == red ? kRed : kGreen)) << scale.x << " " << scale.y << ", turned by " << turn;
    }
  }
  Image* const bar = Plain(canvas, {0, 0}, {600, 20}, kBlue);
  for (const float turn : {0.F, 45.F, 90.F, 135.F}) {
    bar->node->rotation.z = turn;
    const float radians = turn * std::numbers::pi_v<float> / 180;
    for (const float along : {-290.F, 0.F, 290.F})
      EXPECT_THAT(At({along * std::cos(radians), along * std::sin(radians)}), Looks(kBlue)) << turn << " " << along;
  }
}

// Players recognise buttons and goods by their pictures. So no two pictures may look alike.
TEST(NamedPictures, NoTwoLookAlike) {
  constexpr int kSide = 64, kDifferent = kSide * kSide / 60;
  std::vector<std::pair<std::string, Bitmap>> drawn;
  for (const char* const name :
       {"close",     "btn_left",  "btn_right",  "coin",      "diamond",   "gem",       "star",      "heart",
        "gift_red",  "lock",      "vip",        "head_1",    "head_2",    "check",     "help",      "btn_edit",
        "btn_green", "btn_red",   "fill",       "panel",     "ribbon",    "piggy",     "robot_red", "robot_asleep_red",
        "egg_red",   "egg_blue",  "dial_green", "socket",    "chevrons1", "chevrons2", "winframe",  "meter_gold",
        "frame_red", "sectors_8", "sectors_10", "rays_gold", "symbol_1",  "symbol_11", "abvip/3",   "abvip/4"})
    drawn.emplace_back(name, StandInSprite(name)->art->Draw(kSide, kSide, 1));
  for (const char* const name : {"exit", "left", "right", "up", "down", "info", "add", "tick", "set", "mail"})
    drawn.emplace_back(std::string("button ") + name, house::IconButton(name)->art->Draw(kSide, kSide, 1));
  const auto isSameSign = [](const std::string& a, const std::string& b) {
    constexpr std::pair<std::string_view, std::string_view> kSameSigns[] = {{"close", "button exit"},
                                                                            {"btn_left", "button left"},
                                                                            {"btn_right", "button right"},
                                                                            {"help", "button info"},
                                                                            {"check", "button tick"}};
    return std::ranges::count(kSameSigns, std::pair<std::string_view, std::string_view>(a, b)) > 0;
  };
  for (std::size_t i = 0; i < drawn.size(); ++i)
    for (std::size_t k = i + 1; k < drawn.size(); ++k) {
      int different = 0;
      for (std::size_t at = 0; at < drawn[i].second.pixels.size(); ++at)
        for (const int shift : {0, 8, 16, 24})
          if (std::abs(int(drawn[i].second.pixels[at] >> shift & 255) -
                       int(drawn[k].second.pixels[at] >> shift & 255)) > 50) {
            ++different;
            break;
          }
      if (!isSameSign(drawn[i].first, drawn[k].first))
        EXPECT_GT(different, kDifferent) << drawn[i].first << " and " << drawn[k].first;
    }
}

// Each set of colours has a number. If the lobby's colours got a new number after a visit to a machine, all pictures of
// the lobby would be drawn again.
TEST(Palettes, KeepTheirNumber) {
  palette::Furnish({});
  const std::uint64_t lobby = palette::HouseNumber();
  palette::Furnish({.own = palette::kRed});
  EXPECT_NE(palette::HouseNumber(), lobby);
  palette::Furnish({});
  EXPECT_EQ(palette::HouseNumber(), lobby);
}

// Usually, elements are drawn in the order of the tree. A canvas with a sorting order is drawn by that order instead.
TEST_F(Pictures, ACanvasBelowAnotherIsDrawnByItsSortingOrder) {
  Node* const dialog = Node::Create("dialog", canvas);
  auto* const own = dialog->Add<Canvas>();
  Plain(dialog, {0, 0}, {100, 100}, kRed);
  Plain(canvas, {0, 0}, {100, 100}, kGreen);
  Node* const higher = AddCanvas("higher", 20);
  Plain(higher, {30, 0}, {40, 100}, kBlue);
  const auto isAbove = [&] { return At({-20, 0}).r > 0.5F; };
  EXPECT_FALSE(isAbove());
  own->sortingOrder = 10;
  EXPECT_FALSE(isAbove()) << "it has none of its own";
  own->ownSorting = true;
  EXPECT_TRUE(isAbove());
  EXPECT_THAT(At({30, 0}), Looks(kBlue)) << "the other one's is higher";
  own->sortingOrder = 30;
  EXPECT_THAT(At({30, 0}), Looks(kRed));
  own->SetEnabled(false);
  EXPECT_THAT(At({-20, 0}), Looks(kGreen)) << "nothing is to be seen of it";
}

TEST_F(Pictures, ACanvasBelowAPlainNodeIsDrawnOverTheScreenLikeAnyOther) {
  Plain(canvas, {0, 0}, {100, 100}, kGreen);
  Node* const higher = AddCanvas("higher", 10);
  higher->SetParent(Node::Create("plain"));
  Plain(higher, {0, 0}, {50, 50}, kRed);
  EXPECT_THAT(At({0, 0}), Looks(kRed));
}

// A group fades all its children, also other groups. A group with `ignoreParents` isn't faded by its parents.
TEST_F(Pictures, AGroupFadesAllBelowItExceptIndependentGroups) {
  Plain(canvas, {0, 0}, {400, 400}, {0, 0, 0, 1});
  Node* const faded = Node::Create("faded", canvas);
  faded->Add<CanvasGroup>()->alpha = 0.5F;
  Node* const inner = Node::Create("inner", faded);
  auto* const group = inner->Add<CanvasGroup>();
  group->alpha = 0.5F;
  Plain(inner, {0, 0}, {100, 100}, {1, 1, 1, 1});
  EXPECT_THAT(At({0, 0}), Looks(Color{0.25F, 0.25F, 0.25F, 1}));
  group->ignoreParents = true;
  EXPECT_THAT(At({0, 0}), Looks(Color{0.5F, 0.5F, 0.5F, 1}));
  group->SetEnabled(false);
  EXPECT_THAT(At({0, 0}), Looks(Color{0.5F, 0.5F, 0.5F, 1}));
  faded->Get<CanvasGroup>()->alpha = 0;
  EXPECT_THAT(At({0, 0}), Looks(Color{0, 0, 0, 1}));
}

// Images may be much higher than the screen, such as maps. Here, only the image's lower end is on the screen.
TEST_F(Pictures, VeryHighImagesAreDrawnToTheirEnds) {
  constexpr float kHeight = 60'000;
  Plain(canvas, {0, kHeight / 2 - 100}, {100, kHeight}, kRed);
  EXPECT_THAT(At({0, -90}), Looks(kRed));
  EXPECT_THAT(At({0, 300}), Looks(kRed));
  EXPECT_THAT(At({0, -110}), testing::Not(Looks(kRed)));
}

TEST_F(Pictures, AMagnifierEnlargesWhatLiesBelowIt) {
  Plain(canvas, {0, 0}, {400, 400}, kRed);
  Plain(canvas, {0, 0}, {40, 40}, kGreen);
  Node* glass = Node::Create("glass", canvas);
  glass->SetSize({60, 100});
  glass->Add<Magnifier>()->times = 2;
  Plain(canvas, {0, 0}, {10, 10}, kBlue);
  EXPECT_THAT(At({0, 0}), Looks(kBlue));
  EXPECT_THAT(At({7, 0}), Looks(kGreen));  // a magnifier doesn't enlarge elements in front of it
  EXPECT_THAT(At({0, 36}), Looks(kGreen));
  EXPECT_THAT(At({0, 44}), Looks(kRed));
  EXPECT_THAT(At({34, 0}), Looks(kRed));  // this position is outside of the magnifier
}

// Usually, only the changed parts of a picture are drawn again. The result must be the same as after drawing
// everything.
TEST_F(Pictures, RedrawingTheChangesOnlyMakesNoDifference) {
  std::mt19937 chance(7);
  const auto random = [&](int most) { return int(chance() % std::uint32_t(most)); };
  std::vector<Image*> images;
  for (int i = 0; i < 40; ++i) {
    Image* image = Plain(canvas, {float(random(600) - 300), float(random(1300) - 650)},
                         {float(20 + random(200)), float(20 + random(200))}, Rgb(std::uint32_t(chance() & 0xffffff)));
    if (i % 3 == 0) image->sprite = StandInSprite("symbol_" + std::to_string(i));
    if (i % 5 == 0) AddText(image->node, "t", {100, 40}, "text " + std::to_string(i));
    images.push_back(image);
  }
  EXPECT_TRUE(picture.Draw());
  picture.Draw();  // without changes, the picture is final after two frames
  EXPECT_FALSE(picture.Draw());
  for (int round = 0; round < 30; ++round) {
    for (int i = 0; i < 3; ++i) {
      Image& image = *images[std::size_t(random(40))];
      switch (random(5)) {
        case 0:
          image.node->anchoredPosition += {float(random(40) - 20), float(random(40) - 20)};
          break;
        case 1:
          image.node->SetSiblingIndex(random(40));
          break;
        case 2:
          image.node->SetActive(!image.node->ActiveSelf());
          break;
        case 3:
          image.color.a = float(random(3)) / 2;
          break;
        default:
          image.node->rotation.z += 30;
          break;
      }
    }
    picture.Draw();
  }
  Picture whole(360, 780);
  for (int i = 0; i < 10; ++i) {  // repeats until all pictures are drawn in full quality
    picture.Draw(), whole.Draw();
    Studio::The().FinishUntil(std::chrono::steady_clock::now() + std::chrono::seconds(10));
  }
  const auto partly = picture.Shown(), all = whole.Shown();
  int different = 0;
  for (std::size_t i = 0; i < all.size(); ++i)
    for (int shift : {0, 8, 16})
      if (std::abs(int(partly[i] >> shift & 255) - int(all[i] >> shift & 255)) > 3) ++different;
  EXPECT_EQ(different, 0);
}

// A large change is divided into horizontal bands, which several threads draw. Overlapping changes must not be drawn
// twice.
TEST_F(Pictures, ChangesThatCrossEachOtherAreDrawnOnce) {
  Plain(canvas, {0, 0}, {720, 1560}, kRed);
  Image* const wide = Plain(canvas, {0, 0}, {700, 300}, {0, 1, 0, 0.5f});
  Image* const high = Plain(canvas, {0, 0}, {200, 1500}, {0, 0, 1, 0.5f});
  Picture partly(720, 1560), whole(720, 1560);
  partly.Draw();
  for (int i = 1; i <= 60; ++i) {
    wide->color.a = high->color.a = float(i) / 100;
    partly.Draw();
  }
  whole.Draw();
  EXPECT_TRUE(partly.Shown() == whole.Shown());
}

TEST(Canvas, BandsOfAPictureFitTogether) {
  std::mt19937 chance(3);
  Bitmap picture(90, 70);
  for (Pixel& pixel : picture.pixels) pixel = PixelOf(Rgb(chance() & 0xffffff, float(chance() % 256) / 255));
  const SDL_Rect from{5, 3, 80, 60}, screen{0, 0, 200, 200};
  for (const Stamp& stamp :
       {Stamp{&picture, from, {20, 10, 80, 60}, 0, 0, 0xffffffff, false, true},     // drawn at its original size
        Stamp{&picture, from, {-20, 10, 171, 133}, 0, 0, 0xffffffff, false, true},  // drawn enlarged
        Stamp{&picture, from, {20, 10, 171, 133}, 0, SDL_FLIP_VERTICAL, 0x80ff8040, false, false},
        Stamp{&picture, from, {20, 10, 143, 171}, 33, SDL_FLIP_HORIZONTAL, 0x80ffffff, false, true}}) {
    Bitmap whole(200, 200), bands(200, 200);
    Put({whole.pixels.data(), 200, 200}, screen, stamp);
    for (int y = 0; y < 200; y += 16) Put({bands.pixels.data(), 200, 200}, {0, y, 200, 16}, stamp);
    EXPECT_TRUE(whole.pixels == bands.pixels) << "turned by " << stamp.angle << ", " << stamp.to.w << " wide";
  }
}

// Areas far inside a shape are filled without calculating each pixel. The picture must be the same as without this
// shortcut.
TEST(Shapes, FillingAreasFarFromTheEdgeAtOnceMakesNoDifference) {
  const Shape shapes[] = {CircleAt({60, 50}, 45), RingAt({60, 50}, 40, 9),
                          PolygonOf({{60, 50}, {60, 4}, {110, 40}, {90, 95}}, 2),
                          AnyOf({LineOf({10, 10}, {100, 30}, 6), CircleAt({30, 80}, 12)}),
                          [circle = CircleAt({60, 50}, 45)](Vec2 at) { return std::max(circle(at), 40 - at.y); }};
  for (const Shape& shape : shapes)
    for (const float soft : {1.f, 14.f}) {
      Bitmap quick(120, 100), slow = quick;
      const Gradient paint{Rgb(0xff8040, 0.8f), Rgb(0x2040ff)};
      FillShape(quick, {0, 0, 120, 100}, shape, paint, soft);
      FillShape(
          slow, {0, 0, 120, 100}, [&](Vec2 at) { return std::clamp(shape(at), -soft / 2, soft / 2); }, paint, soft);
      EXPECT_EQ(quick.pixels, slow.pixels);
    }
}

TEST_F(Pictures, MaterialsChangeColours) {
  Plain(canvas, {0, 0}, {400, 400}, {0, 0, 0, 1});
  Image* image = Plain(canvas, {0, 0}, {200, 200}, {1, 0, 0, 1});
  image->material = std::make_shared<Material>("Effects/Gray");
  EXPECT_THAT(At({0, 0}), Looks(Color{0.3f, 0.3f, 0.3f, 1}));
  image->material = std::make_shared<Material>();
  image->material->keywords.insert("UI_MULTICOLOR");
  image->material->Set("_AddColor", Color{0.5f, 1, 1, 1});
  EXPECT_THAT(At({0, 0}), Looks(Color{0.5f, 0, 0, 1}));
  // With this material, the red image has a round hole 50 units to the right of its middle.
  image->material = std::make_shared<Material>();
  image->material->Set("_MaskType", 0.f);
  image->material->Set("_Blur", 1.f);
  image->material->Set("_Origin", Material::Vector{50, 0, 25, 0});
  EXPECT_THAT(At({50, 0}), Looks(Color{0, 0, 0, 1}));
  EXPECT_THAT(At({50, 20}), Looks(Color{0, 0, 0, 1}));
  for (Vec2 outside : {Vec2{0, 0}, Vec2{70, 20}, Vec2{50, 40}, Vec2{90, 0}}) EXPECT_THAT(At(outside), Looks(kRed));
  // Now the hole is a rectangle. `_Origin` has its lower left and its upper right corner.
  image->material->Set("_MaskType", 1.f);
  image->material->Set("_Origin", Material::Vector{-50, -20, 10, 40});
  for (Vec2 inside : {Vec2{-44, -14}, Vec2{4, 34}}) EXPECT_THAT(At(inside), Looks(Color{0, 0, 0, 1}));
  for (Vec2 outside : {Vec2{-56, 0}, Vec2{16, 0}, Vec2{0, -26}, Vec2{0, 46}}) EXPECT_THAT(At(outside), Looks(kRed));
  image->material->Set("_MaskType", 3.f);
  image->material->Set("_Origin", Material::Vector{0, 0, 60, 20});
  for (Vec2 inside : {Vec2{50, 0}, Vec2{0, 14}}) EXPECT_THAT(At(inside), Looks(Color{0, 0, 0, 1}));
  for (Vec2 outside : {Vec2{70, 0}, Vec2{0, 28}, Vec2{50, 18}}) EXPECT_THAT(At(outside), Looks(kRed));
}

struct Sunset : Component, MeshEffect {
  void ModifyMesh(std::vector<MeshPoint>& triangles) override {
    for (MeshPoint& point : triangles) point.color = point.position.y > 0 ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1};
  }
};

TEST_F(Pictures, MeshEffectsColourTexts) {
  Plain(canvas, {0, 0}, {400, 400}, {0, 0, 0, 1});
  Text* text = AddText(canvas, "I", {300, 300}, "I", 300);
  text->node->Add<Sunset>();
  const Color high = At({0, 70}), low = At({0, -70});
  EXPECT_GT(high.r, high.b + 0.4f);
  EXPECT_GT(low.b, low.r + 0.4f);
  // The text is coloured from red to blue, whatever its own colour is.
  for (const Color own : {kRed, kBlue}) {
    text->color = own;
    EXPECT_GT(At({0, 70}).r, 0.5F);
    EXPECT_GT(At({0, -70}).b, 0.5F);
  }
}

TEST_F(Pictures, LettersHaveTheirEdgeAndTheirShadow) {
  constexpr float kShadowDistance = 60;  // in units of the interface, to the right and downwards
  Plain(canvas, {0, 0}, {600, 600}, {0, 0, 0, 1});
  Text* const text = AddText(canvas, "I", {500, 500}, "I", 400);
  text->bestFit = false;
  text->outline = text->shadow = {0, 0, 0, 0};
  const auto countOf = [&](auto isIt) {
    int count = 0;
    for (float x = -250; x < 250; x += 4) count += isIt(At({x, 0}));
    return count;
  };
  const auto isWhite = [](Color c) { return c.g > 0.6F; };
  const auto isRed = [](Color c) { return c.r > 0.6F && c.g < 0.4F; };
  const auto isBlue = [](Color c) { return c.b > 0.6F && c.g < 0.4F; };
  const int white = countOf(isWhite);
  EXPECT_GT(white, 5);
  EXPECT_EQ(countOf(isRed) + countOf(isBlue), 0);
  text->outline = kRed, text->outlineWidth = 16;
  EXPECT_NEAR(countOf(isWhite), white, 1);
  EXPECT_NEAR(countOf(isRed), 2 * 16 / 4, 2) << "on both sides";
  text->shadow = kBlue, text->shadowOffset = {kShadowDistance, -10};
  EXPECT_GT(countOf(isBlue), 5);
  for (float x = -250; x < 0; x += 4) EXPECT_FALSE(isBlue(At({x, 0}))) << "its shadow lies at the right";

  // An outline and a shadow can also be set in the text's material.
  auto material = std::make_shared<Material>();
  material->Set("_OutlineWidth", 16.F), material->Set("_OutlineColor", kBlue), material->Set("_ShadowColor", kRed);
  material->Set("_GradientStartColor", kGreen), material->Set("_GradientEndColor", Color{1, 1, 1, 1});
  text->material = material;
  EXPECT_NEAR(countOf(isBlue), 2 * 16 / 4, 2);
  EXPECT_GT(countOf(isRed), 5);
  EXPECT_LT(At({0, 120}).r, 0.5F) << "green above";
  EXPECT_GT(At({0, -120}).r, 0.5F) << "white below";
}

TEST_F(Pictures, AnEmojiKeepsItsColoursAndHasNoEdge) {
  Plain(canvas, {0, 0}, {600, 600}, {0, 0, 0, 1});
  Text* const text = AddText(canvas, "sign", {500, 500}, "🍀", 300);
  text->bestFit = false;
  text->outline = text->shadow = {0, 0, 0, 0};
  picture.Draw();
  const auto plain = picture.Shown();
  text->color = {1, 1, 1, 1}, text->outline = kRed, text->outlineWidth = 16;
  picture.Draw();
  EXPECT_TRUE(picture.Shown() == plain);
  int green = 0;
  for (float x = -250; x < 250; x += 4) green += At({x, 0}).g > At({x, 0}).r + 0.2F;
  EXPECT_GT(green, 20);
}

TEST_F(Pictures, AWrittenPictureCanBeReadAndShownAgain) {
  UseStandIns();
  Plain(canvas, {0, 0}, {720, 1560}, kGreen);
  const auto file = std::filesystem::temp_directory_path() / ("picture" + std::to_string(::getpid()) + ".png");
  ASSERT_TRUE(picture.Save(file));
  std::string bytes(std::filesystem::file_size(file), '\0');
  std::FILE* from = std::fopen(file.c_str(), "rb");
  ASSERT_EQ(std::fread(bytes.data(), 1, bytes.size(), from), bytes.size());
  std::fclose(from);
  std::filesystem::remove(file);
  const auto sprite = ReadAsset<Sprite>("green", bytes);
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->size, (Vec2{360, 780}));
  Image* image = Plain(canvas, {0, 0}, {100, 100}, {});
  image->sprite = sprite;
  EXPECT_THAT(At({0, 0}), Looks(kGreen));
  EXPECT_FALSE(ReadAsset<Sprite>("damaged", bytes.substr(0, 60)));
  EXPECT_FALSE(picture.Save("/nowhere/at/all.png"));
}

TEST_F(Pictures, NoFrameWaitsForHiddenPictures) {
  static std::atomic<bool> isFrameOver, hasWaited;
  isFrameOver = hasWaited = false;
  Image* const hidden = Plain(canvas, {0, -1600}, {100, 100}, {});
  hidden->sprite = MakeSprite("slow", {100, 100}, ArtByRule([](Bitmap& into, float) {
                                for (int i = 0; i < 200 && !isFrameOver; ++i)
                                  std::this_thread::sleep_for(std::chrono::milliseconds(10));
                                hasWaited = !isFrameOver;
                                std::ranges::fill(into.pixels, 0xff00ff00);
                              }));
  picture.Draw();
  isFrameOver = true;
  hidden->node->anchoredPosition = {0, 0};
  EXPECT_THAT(At({0, 0}), Looks(kGreen));
  EXPECT_FALSE(hasWaited);
}

TEST(StudioTest, DrawsWithoutRoomForThreads) {
  pthread_attr_t huge;
  pthread_attr_init(&huge);
  pthread_attr_setstacksize(&huge, std::size_t(1) << 50);
  ASSERT_EQ(pthread_setattr_default_np(&huge), 0);
  const auto draw = [] { return DrawnPicture{.picture = Bitmap(3, 2)}; };
  Studio::The().DrawNow({{1, draw}, {2, draw}});
  EXPECT_EQ(Studio::The().Find(2)->picture.width, 3);
}

}  // namespace
