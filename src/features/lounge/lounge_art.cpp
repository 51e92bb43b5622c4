#include "features/lounge/lounge_art.h"

#include "engine/draw/figures.h"
#include "engine/draw/named_pictures.h"

using namespace palette;

namespace {

constexpr Vec2 kCard{300, 190};

void DrawCard(Bitmap& into, float) {
  constexpr Color kPrint = Rgb(0x6b3a06);
  constexpr float kRays = 14, kRayLength = 320;
  const float unit = float(into.width) / kCard.x;
  Pen pen(into, kCard, Pen::Fit::Fill);
  pen.Block({3, 3, 294, 184}, 20).Body({Rgb(0xfff3b8), Rgb(0xd98e12)}, kPrint, 4);
  pen.Block({5, 5, 290, 180}, 18).Clip();
  for (float ray = 0; ray < kRays; ++ray) {
    const auto at = [&](float step) {
      const float turn = std::numbers::pi_v<float> * (ray + step) / kRays;
      return Vec2{150 - kRayLength * std::cos(turn), 190 - kRayLength * std::sin(turn)};
    };
    pen.Corners({{150, 190}, at(0), at(0.5F)}).Fill(Rgb(0xffffff, 0.22F));
  }
  pen.Unclip();
  pen.Block({13, 13, 274, 164}, 12).Line(kPrint.WithAlpha(0.5F), 2);
  PutMiddle(into, DrawFigure("👑", 92 * unit), Vec2{150, 78} * unit);
  PutWords(into, "MEMBER", Vec2{150, 150} * unit, Vec2{200, 36} * unit, {.paint = {kText, kTitle}});
}

void DrawPlace(Bitmap& into, float) {
  Pen pen(into, kCard, Pen::Fit::Fill);
  pen.Block({3, 3, 294, 184}, 20).Body(Rgb(0x000000, 0.35F), kGold.base.WithAlpha(0.6F), 3);
}

constexpr NamedPicture kPictures[] = {{"lounge_card", kCard, DrawCard}, {"lounge_place", kCard, DrawPlace}};

}  // namespace

void AddLoungeArt() { AddPictures(kPictures); }
