// Draws the rockets that burst in the sky.

#include <numbers>

#include "engine/draw/named_pictures.h"
#include "themes/theme10055/ui_theme.h"

namespace Theme10055 {

namespace {

template <std::uint32_t color, std::uint32_t heart>
void DrawBurst(Bitmap& into, float) {
  constexpr int kRays = 18;
  constexpr float kInnerRadius = 22, kLongRay = 88, kShortRay = 66;
  Pen pen(into, {200, 200});
  pen.Glow({100, 100}, 96, Rgb(color));
  for (int i = 0; i < kRays; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / kRays, far = i % 2 == 0 ? kLongRay : kShortRay;
    const auto at = [&](float away) { return Vec2{100 + away * std::sin(angle), 100 + away * std::cos(angle)}; };
    pen.Curve({at(kInnerRadius), at((kInnerRadius + far) / 2), at(far)}).Line(Rgb(color), 5);
    pen.Disc(at(far), 5).Fill({Rgb(heart), Rgb(heart)});
  }
}

constexpr NamedPicture kPictures[] = {{"burst_purple", {200, 200}, DrawBurst<0xc98aff, 0xffffff>},
                                      {"burst_red", {200, 200}, DrawBurst<0xff6a5a, 0xffe9b0>},
                                      {"burst_green", {200, 200}, DrawBurst<0x7ae88a, 0xf4ffd0>}};

}  // namespace

void AddFireworks() { AddPictures(kPictures); }

}  // namespace Theme10055
