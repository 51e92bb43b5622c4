// Draws the milkshake, a wild as tall as the reels. Each of its parts can also be drawn alone.

#include "engine/draw/named_pictures.h"
#include "looks/look.h"
#include "themes/theme10017/define.h"

namespace Theme10017 {

namespace {

// Draws `count` parts of the milkshake, from part `first` on. Part 1 is the top.
template <int first, int count>
void DrawShake(Bitmap& into, float scale) {
  constexpr float kPartOffset = kCell * float(first - 1), kWholeHeight = kCell * kParts, kMiddle = kCell / 2.0F;
  Pen pen = Pen(into, {kCell, kCell * count}, Pen::Fit::Fill).At({0, -kPartOffset}, 1);
  const Box box{6, 6, kCell - 12, kWholeHeight - 12};
  pen.Block(box, 30).Body({Rgb(0x19d9d3), Rgb(0x5a1a9e)}, Rgb(0x10142b), 7);
  pen.Block(box.Inset(10), 22).Line(Rgb(0xff2e88), 5);
  // Draws the straw, the glass, the milkshake and the cream.
  pen.Corners({{118, 66}, {132, 70}, {108, 250}, {94, 246}}).Body({Rgb(0xffffff), Rgb(0xff5a8a)}, Rgb(0x23104a), 5);
  pen.Oval({kMiddle, 526}, {50, 15}).Body({Rgb(0xe8fbff), Rgb(0x8fb8d8)}, Rgb(0x23104a), 5);
  pen.Corners({{42, 232}, {148, 232}, {122, 516}, {68, 516}}).Body({Rgb(0xffc4dc), Rgb(0xe0508a)}, Rgb(0x23104a), 6);
  pen.Corners({{56, 250}, {72, 250}, {82, 492}, {74, 492}}).Fill(Rgb(0xffffff, 0.55F));
  pen.Blob({{32, 232},
            {36, 192},
            {60, 176},
            {64, 146},
            {95, 128},
            {126, 146},
            {130, 176},
            {154, 192},
            {158, 232},
            {95, 250}})
      .Body({Rgb(0xffffff), Rgb(0xffe3ee)}, Rgb(0x23104a), 6);
  PutMiddle(into, DrawFigure("🍒", 84 * scale), Vec2{84, 98 - kPartOffset} * scale);
  // The word is on the middle part, which is visible most often.
  PutWords(into, "WILD", Vec2{kMiddle, 330 - kPartOffset} * scale, Vec2{164, 66} * scale,
           {.paint = {Rgb(0xfff6c0), Rgb(0xffc22e)}, .edge = 0.14F});
}

template <int first, int count>
constexpr NamedPicture Part(std::string_view name) {
  return {name, {kCell, kCell * count}, DrawShake<first, count>};
}
constexpr NamedPicture kPictures[] = {Part<1, 1>("diner_shake_1_1"), Part<2, 1>("diner_shake_2_1"),
                                      Part<3, 1>("diner_shake_3_1"), Part<1, 2>("diner_shake_1_2"),
                                      Part<2, 2>("diner_shake_2_2"), Part<1, 3>("diner_shake_1_3")};

}  // namespace

void AddPictures() { ::AddPictures(kPictures); }

}  // namespace Theme10017
