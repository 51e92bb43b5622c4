// Draws the mansion, which is behind the pictures of its rooms.

#include "engine/draw/named_pictures.h"
#include "themes/theme10038/rooms.h"

namespace Theme10038 {

namespace {

constexpr Vec2 kSize{700, 316};

void DrawMansion(Bitmap& into, float) {
  const Color edge = Rgb(0x3a1c0a);
  Pen pen(into, kSize);
  for (const float x : {120.F, 560.F}) pen.Block({x, 4, 30, 40}, 3).Body({Rgb(0xd8694a), Rgb(0xa03a2c)}, edge, 4);
  pen.Block({14, 120, 672, 190}, 6).Body({Rgb(0xc98a4a), Rgb(0x8f5626)}, edge, 5);
  for (int i = 0; i < 6; ++i) {
    const float y = 146 + float(i) * 28;
    pen.Curve({{18, y}, {350, y}, {682, y}}).Line(Rgb(0x6e3f1a), 2);
  }
  pen.Corners({{74, 18}, {626, 18}, {696, 164}, {4, 164}}).Body({Rgb(0x2f9aa8), Rgb(0x1b6470)}, Rgb(0x0c343c), 5);
  for (int i = 0; i < 4; ++i) {
    const float y = 46 + float(i) * 30;
    pen.Curve({{62 - float(i) * 14, y}, {350, y}, {638 + float(i) * 14, y}}).Line(Rgb(0x175560), 2);
  }
}

constexpr NamedPicture kPictures[] = {{"beaver_mansion", kSize, DrawMansion}};

}  // namespace

void AddMansionPictures() { AddPictures(kPictures); }

}  // namespace Theme10038
