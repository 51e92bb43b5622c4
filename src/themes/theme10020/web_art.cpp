// Draws the web that covers a cell until the reels have landed.

#include <numbers>

#include "engine/draw/named_pictures.h"
#include "themes/theme10020/stacks.h"

namespace {

constexpr Vec2 kCell{134, 134};

void DrawWeb(Bitmap& into, float) {
  constexpr int kThreadCount = 8;
  constexpr float kRadius = 60;
  constexpr Vec2 kMiddle{67, 67};
  Pen pen(into, kCell);
  pen.Block({5, 5, 124, 124}, 20).Body({Rgb(0xa86ae8), Rgb(0x5a2a9e)}, Rgb(0x2a1054), 5);
  const auto at = [&](float thread, float part) {
    const float angle = thread * 2 * std::numbers::pi_v<float> / kThreadCount;
    // The threads that run into the corners are longer.
    const float reach = kRadius * (int(thread) % 2 ? 1.2F : 1);
    return kMiddle + Vec2{std::cos(angle), std::sin(angle)} * (reach * part);
  };
  const Color thread = Rgb(0xf4ecff);
  for (int i = 0; i < kThreadCount; ++i) {
    pen.Curve({kMiddle, at(float(i), 0.5F), at(float(i), 0.95F)}).Line(thread, 3.5F);
    for (const float part : {0.3F, 0.58F, 0.86F}) {
      const Vec2 from = at(float(i), part), to = at(float((i + 1) % kThreadCount), part);
      const Vec2 sags = kMiddle + ((from + to) * 0.5F - kMiddle) * 0.84F;
      pen.Curve({from, sags, to}).Line(thread, 3.5F);
    }
  }
}

constexpr NamedPicture kPictures[] = {{Theme10020::kWeb, kCell, DrawWeb}};

}  // namespace

void Theme10020::AddWeb() { AddPictures(kPictures); }
