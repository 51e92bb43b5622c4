// Draws the frames that turn into houses.

#include "engine/draw/named_pictures.h"
#include "themes/theme10019/houses.h"

namespace {

constexpr Vec2 kCell{140, 140};
constexpr float kHalf = 70;

// Draws one side of a frame four times, turned around the cell's middle.
template <class Side>
void AllSides(Pen& pen, Side side) {
  for (const float turn : {0.F, 90.F, 180.F, 270.F}) {
    Pen turned = pen.At({kHalf, kHalf}, 1, turn);
    side(turned);
  }
}

template <std::uint32_t light, std::uint32_t base, std::uint32_t dark>
void DrawStalks(Bitmap& into, float) {
  Pen pen(into, kCell);
  pen.Block({10, 10, 120, 120}, 14).Line(Rgb(dark), 19);
  pen.Block({10, 10, 120, 120}, 14).Line(Rgb(base), 14);
  AllSides(pen, [](Pen& side) {
    for (int i = 0; i < 9; ++i) {
      const float x = -58 + float(i) * 13;
      side.Curve({{x, -66}, {x + 6, -60}, {x + 9, -54}}).Line(Rgb(i % 2 ? light : dark), 3);
    }
    side.Block({-34, -68, 12, 16}, 4).Body({Rgb(light), Rgb(base)}, Rgb(dark), 2);
    side.Block({22, -68, 12, 16}, 4).Body({Rgb(light), Rgb(base)}, Rgb(dark), 2);
  });
}

void DrawPlanks(Bitmap& into, float) {
  const Gradient wood{Rgb(0xc98a4a), Rgb(0x8f5626)};
  const Color dark = Rgb(0x4a2810);
  Pen pen(into, kCell);
  AllSides(pen, [&](Pen& side) {
    side.Block({-67, -67, 122, 17}, 4).Body(wood, dark, 3);
    side.Curve({{-50, -60}, {-20, -57}, {10, -60}, {40, -58}}).Line(Rgb(0x6e3f1a), 2);
    side.Disc({-58, -58}, 3.5F).Fill({Rgb(0xf0e0c0), Rgb(0xb09a7a)});
  });
}

void DrawBricks(Bitmap& into, float) {
  Pen pen(into, kCell);
  pen.Block({12, 12, 116, 116}, 4).Line(Rgb(0x5e1420), 23);
  pen.Block({12, 12, 116, 116}, 4).Line(Rgb(0xf0d8c4), 18);
  AllSides(pen, [](Pen& side) {
    for (int i = 0; i < 5; ++i)
      side.Block({-65 + float(i) * 24, -65, 22, 14}, 2).Fill({Rgb(i % 2 ? 0xe8705a : 0xd85a48), Rgb(0xa83a34)});
  });
}

constexpr NamedPicture kPictures[] = {{"frame_straw", kCell, DrawStalks<0xfff0a0, 0xf0c040, 0x8a5c10>},
                                      {"frame_leaves", kCell, DrawStalks<0xb8f07a, 0x4fae3a, 0x1c5a24>},
                                      {"frame_wood", kCell, DrawPlanks},
                                      {"frame_bricks", kCell, DrawBricks}};

}  // namespace

void AddHouseFrames() { AddPictures(kPictures); }
