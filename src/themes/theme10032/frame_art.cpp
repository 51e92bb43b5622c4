// Draws the frames around coins that stay.

#include "engine/draw/named_pictures.h"
#include "themes/theme10032/ui_theme.h"

namespace {

template <std::uint32_t color, std::uint32_t edge, int width>
void DrawFrame(Bitmap& into, float scale) {
  constexpr float kMargin = 4, kRadius = 18;
  const Vec2 size{float(into.width) / scale, float(into.height) / scale};
  const Box box{kMargin, kMargin, size.x - 2 * kMargin, size.y - 2 * kMargin};
  Pen pen(into, size, Pen::Fit::Fill);
  pen.Block(box, kRadius).Line(Rgb(edge), width + 4);
  pen.Block(box, kRadius).Line(Rgb(color), width);
}

constexpr NamedPicture kPictures[] = {{"link_frame", {92, 184}, DrawFrame<0xffd166, 0x5a1030, 5>},
                                      {"link_frame_short", {92, 184}, DrawFrame<0xff5a8c, 0x5a1030, 6>},
                                      {"link_frame_full", {92, 184}, DrawFrame<0xfff6c0, 0xe8456f, 8>}};

}  // namespace

void AddLinkFrames() { AddPictures(kPictures); }
