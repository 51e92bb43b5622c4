#include "engine/picture.h"

#include <SDL_render.h>
#include <pthread.h>

#include <filesystem>

#include "engine/draw/art.h"
#include "engine/draw/canvas.h"
#include "engine/draw/studio.h"
#include "engine/stand_ins.h"
#include "engine/ui.h"
#include "engine/ui/magnifier.h"
#include "world.h"

// SDL guards its list of pixel formats with a lock that ThreadSanitizer doesn't know.
extern "C" const char* __tsan_default_suppressions() { return "called_from_lib:libSDL2-2.0.so.0"; }

namespace {

struct Pictures : World {
  static constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};
  Node* canvas = AddCanvas("screen");
  Picture picture{360, 780};  // half the design's size

  Image* Plain(Node* parent, Vec2 at, Vec2 size, Color color) {
    Image* image = AddImage(parent, "plain", size);
    image->node->anchoredPosition = at;
    image->color = color;
    return image;
  }
  // At a point of the world.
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
  bar->fillMethod = Image::FillMethod::Radial360;  // from below, clockwise
  bar->SetFill(0.25f);
  EXPECT_THAT(At({-50, -50}), Looks(kGreen));
  for (Vec2 other : {Vec2{50, -50}, Vec2{50, 50}, Vec2{-50, 50}}) EXPECT_THAT(At(other), Looks(Color{0, 0, 0, 1}));
}

// A map is much higher than the screen, and begins at its lower end.
TEST_F(Pictures, WhatIsVeryHighIsSeenToItsEnds) {
  constexpr float kHigh = 60'000;
  Plain(canvas, {0, kHigh / 2 - 100}, {100, kHigh}, kRed);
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
  EXPECT_THAT(At({7, 0}), Looks(kGreen));  // what lies above stays as it is
  EXPECT_THAT(At({0, 36}), Looks(kGreen));
  EXPECT_THAT(At({0, 44}), Looks(kRed));
  EXPECT_THAT(At({34, 0}), Looks(kRed));  // beyond the glass
}

// What is drawn only where something changed must look like what is drawn all over.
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
  picture.Draw();  // colours that stay get pictures of their own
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
  for (int i = 0; i < 10; ++i) {  // until nothing is left rough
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

// Large changes are drawn by several threads, in bands.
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
       {Stamp{&picture, from, {20, 10, 80, 60}, 0, 0, 0xffffffff, false, true},     // as it is
        Stamp{&picture, from, {-20, 10, 171, 133}, 0, 0, 0xffffffff, false, true},  // larger
        Stamp{&picture, from, {20, 10, 171, 133}, 0, SDL_FLIP_VERTICAL, 0x80ff8040, false, false},
        Stamp{&picture, from, {20, 10, 143, 171}, 33, SDL_FLIP_HORIZONTAL, 0x80ffffff, false, true}}) {
    Bitmap whole(200, 200), bands(200, 200);
    Put({whole.pixels.data(), 200, 200}, screen, stamp);
    for (int y = 0; y < 200; y += 16) Put({bands.pixels.data(), 200, 200}, {0, y, 200, 16}, stamp);
    EXPECT_TRUE(whole.pixels == bands.pixels) << "turned by " << stamp.angle << ", " << stamp.to.w << " wide";
  }
}

// A shape that never says how far away it is has to be asked for each pixel.
TEST(Shapes, WhatIsFarFromTheEdgeIsFilledAtOnceWithoutADifference) {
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
  // A dark layer with a round hole, 50 units wide at the right.
  image->material = std::make_shared<Material>();
  image->material->Set("_MaskType", 0.f);
  image->material->Set("_Blur", 1.f);
  image->material->Set("_Origin", Material::Vector{50, 0, 25, 0});
  EXPECT_THAT(At({50, 0}), Looks(Color{0, 0, 0, 1}));
  EXPECT_THAT(At({50, 20}), Looks(Color{0, 0, 0, 1}));
  for (Vec2 outside : {Vec2{0, 0}, Vec2{70, 20}, Vec2{50, 40}, Vec2{90, 0}}) EXPECT_THAT(At(outside), Looks(kRed));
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

TEST_F(Pictures, NoFrameWaitsForWhatAListHides) {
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
