// Draws the marble table from its layout in marble_table.h.

#include "engine/draw/named_pictures.h"
#include "features/marbles/marble_table.h"
#include "features/marbles/marbles.h"

using namespace palette;

namespace {

constexpr Color kMetal = Rgb(0xffc04a), kMetalEdge = Rgb(0x8a4a10), kHole = Rgb(0x0d0620);

// Converts a position on the table, where y grows upwards, to one in a picture, where y grows downwards.
Vec2 InPicture(Vec2 at) { return {at.x, MarbleTable::kSize.y - at.y}; }

void Ball(Pen pen, const Tone& tone) {  // in an area of 100 x 100 units
  pen.Disc({50, 50}, 46).Body({tone.light, tone.dark}, Darker(tone.dark, 0.3F), 4);
  pen.Oval({36, 32}, {15, 10}, -35).Fill(Rgb(0xffffff, 0.85F));
  pen.Oval({62, 74}, {20, 9}, -25).Fill(Rgb(0xffffff, 0.22F));
}

void DrawBed(Pen& pen) {
  constexpr float kArc = 200;
  const Vec2 size = MarbleTable::kSize;
  pen.Block({0, 0, size.x, size.y + kArc}, kArc).Body({Rgb(0x4a2490), Rgb(0x1a0b3c)}, kMetalEdge, 0);
  pen.Glow({size.x * 0.46F, 190}, 260, Rgb(0xb58cff, 0.35F));
  constexpr Vec2 kStars[] = {{120, 160}, {210, 90}, {330, 60},  {430, 130},
                             {540, 90},  {90, 330}, {560, 300}, {300, 360}};
  for (const Vec2 star : kStars) pen.Disc(star, 2.5F).Fill(Rgb(0xfff2c0, 0.6F));
  for (int hole = 0; hole < MarbleTable::kHoles; ++hole) {
    const float left = MarbleTable::kLeft + MarbleTable::kHoleWidth * float(hole);
    pen.Block({left + 4, size.y - MarbleTable::kHoleHeight, MarbleTable::kHoleWidth - 8, MarbleTable::kHoleHeight}, 8);
    pen.Fill({kHole.WithAlpha(0.2F), kHole});
  }
}

// Draws the walls. Walls that continue each other become one line.
void DrawWalls(Pen& pen) {
  for (const auto& [width, color] : {std::pair(11.F, kMetalEdge), std::pair(6.F, kMetal)}) {
    std::vector<Vec2> line;
    const auto end = [&, width = width, color = color] {
      if (line.size() == 2) line.insert(line.begin() + 1, (line[0] + line[1]) / 2);
      if (!line.empty()) pen.Curve(line).Line(color, width);
      line.clear();
    };
    for (const MarbleTable::Thing& wall : MarbleTable::Walls()) {
      if (line.empty() || line.back() != InPicture(wall.from) || wall.type == HalloweenBallEffectType::Ball) {
        end();
        line.push_back(InPicture(wall.from));
      }
      line.push_back(InPicture(wall.to));
    }
    end();
  }
}

void DrawTable(Bitmap& into, float) {
  Pen pen(into, MarbleTable::kSize);
  DrawBed(pen);
  DrawWalls(pen);
  const MarbleTable::Thing flap = MarbleTable::Flap();
  pen.Curve({InPicture(flap.from), InPicture((flap.from + flap.to) / 2), InPicture(flap.to)})
      .Line(kTeal.base, 2 * flap.radius);
  for (const MarbleTable::Thing& peg : MarbleTable::Pegs()) {
    const Vec2 at = InPicture(peg.from);
    pen.Disc(at + Vec2{0, 4}, peg.radius + 1).Fill(Color{0, 0, 0, 0.35F});
    pen.Disc(at, peg.radius).Body({kGold.light, kGold.base}, kMetalEdge, 2);
  }
}

void DrawSpring(Bitmap& into, float) {  // in an area of 48 x 104 units
  Pen pen(into, {48, 104}, Pen::Fit::Fill);
  constexpr int kCoils = 7;
  for (int coil = 0; coil < kCoils; ++coil) {
    const float y = 20 + float(coil) * 12;
    pen.Curve({{5, y}, {24, y + 5}, {43, y + 8}}).Line(kGrey.dark, 7);
    pen.Curve({{5, y}, {24, y + 5}, {43, y + 8}}).Line(kGrey.light, 4);
  }
  pen.Block({2, 2, 44, 12}, 5).Body(kRed, 2);
}

template <const Tone& tone>
void DrawBall(Bitmap& into, float) {
  Ball(Pen(into, {100, 100}), tone);
}

// Draws the plate behind a multiplier such as "5X".
template <const Tone& tone>
void DrawMark(Bitmap& into, float) {
  Pen pen(into, {100, 100});
  pen.Block({6, 6, 88, 88}, 26).Body(tone, 5);
  pen.Block({16, 12, 68, 30}, 15).Fill(Rgb(0xffffff, 0.28F));
}

// Draws the light around the multiplier at which the wheel has stopped.
void DrawLight(Bitmap& into, float) {
  Pen pen(into, {100, 100}, Pen::Fit::Fill);
  pen.Block({3, 3, 94, 94}, 24).Body({kGold.light, kGold.base}, kMetalEdge, 3);
}

void DrawDoubling(Bitmap& into, float) {
  Pen pen(into, {100, 100});
  pen.Disc({50, 50}, 47).Body(kGold, 4);
  pen.Disc({50, 50}, 36).Body({kInk, kDusk}, kMetalEdge, 3);
}
void DrawFilled(Bitmap& into, float) {
  Pen pen(into, {100, 100});
  pen.Disc({50, 50}, 35).Fill({kPink.light, kPink.base});
}

const Tone kSilver{Rgb(0xffffff), Rgb(0xc6cbe0), Rgb(0x6d7490)};
constexpr NamedPicture kPictures[] = {
    {"marble_table", MarbleTable::kSize, DrawTable},  {"marble_spring", {48, 104}, DrawSpring},
    {"marble_silver", {100, 100}, DrawBall<kSilver>}, {"marble_gold", {100, 100}, DrawBall<kGold>},
    {"marble_mark_0", {100, 100}, DrawMark<kBlue>},   {"marble_mark_1", {100, 100}, DrawMark<kGreen>},
    {"marble_mark_2", {100, 100}, DrawMark<kPurple>}, {"marble_mark_3", {100, 100}, DrawMark<kRed>},
    {"marble_light", {100, 100}, DrawLight},          {"marble_doubling", {100, 100}, DrawDoubling},
    {"marble_doubled", {100, 100}, DrawFilled}};

}  // namespace

void AddMarbleArt() { AddPictures(kPictures); }
