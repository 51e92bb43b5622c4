// The lightning between the reels and the prizes.

#include "engine/draw/named_pictures.h"
#include "themes/theme10062/ui_theme.h"

namespace Theme10062 {

namespace {

// A bolt from the bottom to the top of the picture.
void DrawBolt(Bitmap& into, float) {
  constexpr Vec2 kSize{60, 300};
  constexpr Vec2 kCorners[] = {{30, 300}, {14, 246}, {44, 226}, {18, 160}, {46, 138}, {16, 74}, {42, 56}, {30, 0}};
  Pen pen(into, kSize, Pen::Fit::Fill);
  const auto draw = [&](std::uint32_t color, float width) {
    for (std::size_t i = 0; i + 1 < std::size(kCorners); ++i)
      pen.Curve({kCorners[i], (kCorners[i] + kCorners[i + 1]) * 0.5F, kCorners[i + 1]}).Line(Rgb(color), width);
  };
  draw(0x7a1fd0, 13), draw(0xc04dff, 8), draw(0xffffff, 3.5F);
}

constexpr NamedPicture kPictures[] = {{"lab_bolt", {60, 300}, DrawBolt}};

}  // namespace

void AddBolts() { AddPictures(kPictures); }

}  // namespace Theme10062
