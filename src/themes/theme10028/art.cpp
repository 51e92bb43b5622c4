// Draws the leaf frames around cells, and the turkey, a symbol as tall as four cells.

#include "engine/draw/named_pictures.h"
#include "looks/look.h"
#include "themes/theme10028/define.h"

namespace Theme10028 {

namespace {

constexpr float kCell = kCellHeight;

// Draws only `count` of the turkey's four parts, from part `first` on; 1 is the top.
template <int first, int count>
void DrawTurkey(Bitmap& into, float) {
  constexpr float kPartsAbove = kCell * float(first - 1), kFullHeight = kCell * kParts;
  const float scale = float(into.height) / (kCell * count);
  Pen pen = Pen(into, {kCell, kCell * count}, Pen::Fit::Fill).At({0, -kPartsAbove}, 1);
  const Box box{5, 5, kCell - 10, kFullHeight - 10};
  pen.Block(box, 22).Body({Rgb(0xffd98a), Rgb(0xb8442a)}, Rgb(0x3b1708), 6);
  pen.Block({13, 13, kCell - 26, kFullHeight - 26}, 16).Line(Rgb(0xfff0c0), 3);
  const auto put = [&](const char* figure, float side, float x, float y) {
    PutMiddle(into, DrawFigure(figure, side * scale), Vec2{x, y - kPartsAbove} * scale);
  };
  put("🍁", 54, 40, 46);
  put("🍁/orange", 54, 100, 46);
  put("🌽", 84, 42, 388);
  put("🍎", 76, 100, 392);
  put("🥧", 112, 70, 478);
  put("🦃", 128, 70, 262);
  put("🦃", 128, 70, 140);
}

template <int wide>
void DrawLeafFrame(Bitmap& into, float scale) {
  constexpr float kMargin = 7, kLeaf = 40;
  Pen pen(into, {wide, kCell}, Pen::Fit::Fill);
  const Box box{kMargin, kMargin, wide - 2 * kMargin, kCell - 2 * kMargin};
  pen.Block(box, 18).Line(Rgb(0x3b1708), 13);
  pen.Block(box, 18).Line(Rgb(0xffb32e), 8);
  pen.Block(box, 18).Line(Rgb(0xfff0c0), 2);
  const float left = kLeaf * 0.45F, top = kLeaf * 0.45F;
  for (const Vec2 at :
       {Vec2{left, top}, Vec2{wide - left, top}, Vec2{left, kCell - top}, Vec2{wide - left, kCell - top}})
    PutMiddle(into, DrawFigure("🍁", kLeaf * scale), at * scale);
}

template <int first, int count>
constexpr NamedPicture Part(std::string_view name) {
  return {name, {kCell, kCell * count}, DrawTurkey<first, count>};
}
constexpr NamedPicture kPictures[] = {Part<1, 1>("turkey_1_1"),
                                      Part<2, 1>("turkey_2_1"),
                                      Part<3, 1>("turkey_3_1"),
                                      Part<4, 1>("turkey_4_1"),
                                      Part<1, 2>("turkey_1_2"),
                                      Part<2, 2>("turkey_2_2"),
                                      Part<3, 2>("turkey_3_2"),
                                      Part<1, 3>("turkey_1_3"),
                                      Part<2, 3>("turkey_2_3"),
                                      Part<1, 4>("turkey_1_4"),
                                      {"leaf_frame", {kCell, kCell}, DrawLeafFrame<kCellHeight>},
                                      {"leaf_frame_wide", {kCellWidth, kCell}, DrawLeafFrame<kCellWidth>}};

}  // namespace

void AddPictures() { ::AddPictures(kPictures); }

}  // namespace Theme10028
