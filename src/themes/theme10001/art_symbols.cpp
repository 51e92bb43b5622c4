#include "engine/draw/shapes.h"
#include "themes/theme10001/art.h"

using namespace palette;

namespace {

constexpr Vec2 kSquare{100, 100}, kRow{700, 140};
constexpr Tone kGoldSkin{Rgb(0xfff2a0), Rgb(0xffc02e), Rgb(0x96500a)};
constexpr Tone kSack{Rgb(0xf3d29a), Rgb(0xc08a4a), Rgb(0x5e3414)};
constexpr Color kWhite = Rgb(0xffffff), kSoot = Rgb(0x2e1030);

void Shine(Pen& pen, Vec2 middle, Vec2 radius, float turn, float strength = 0.6f) {
  pen.Oval(middle, radius, turn).Fill(kWhite.WithAlpha(strength));
}

void PutWord(Bitmap& into, std::string_view word, Box part, Color color) {
  Bitmap letters(std::max(1, int(part.width * float(into.width))), std::max(1, int(part.height * float(into.height))));
  shapes::Letters(letters, word, 1, color);
  into.Put(letters, int(part.x * float(into.width)), int(part.y * float(into.height)));
}

// --- Symbols ---

void MoneyBag(Bitmap& into, float) {
  Pen pen(into, kSquare);
  pen.Blob({{34, 6}, {50, 11}, {66, 6}, {62, 20}, {60, 28}, {40, 28}, {38, 20}}).Body(kSack);
  pen.Blob({{41, 28}, {59, 28}, {78, 46}, {90, 70}, {80, 92}, {50, 95}, {20, 92}, {10, 70}, {22, 46}}).Body(kSack);
  pen.Curve({{30, 44}, {21, 58}, {19, 70}}).Line(kWhite.WithAlpha(0.5f), 5);
  pen.Block({34, 22, 32, 10}, 5).Body(kRed);
  pen.Disc({51, 65}, 19).Body({kGold.light, kGold.base}, kGold.dark);
  pen.Corners({{51, 52},
               {54.7f, 60.5f},
               {64, 61.3f},
               {57, 67.3f},
               {59, 76.5f},
               {51, 71.5f},
               {43, 76.5f},
               {45, 67.3f},
               {38, 61.3f},
               {47.3f, 60.5f}})
      .Fill({Rgb(0xffffff), kGold.light});
}

void GoldBar(Pen pen) {  // draws into an area of 60 x 34 units
  pen.Corners({{12, 2}, {48, 2}, {58, 32}, {2, 32}}).Body({Rgb(0xffd84a), Rgb(0xe8920c)}, kGold.dark);
  pen.Corners({{12, 2}, {48, 2}, {50.5f, 10}, {9.5f, 10}}).Fill(Rgb(0xfff6b8));
  pen.Block({20, 17, 20, 8}, 2).Fill(Rgb(0xb86a08, 0.55f));
}
void GoldBars(Bitmap& into, float) {
  Pen pen(into, kSquare);
  GoldBar(pen.At({21, 14}, 0.97f));
  GoldBar(pen.At({-1, 50}, 0.88f));
  GoldBar(pen.At({48, 50}, 0.88f));
  for (const auto& [at, size] : {std::pair(Vec2{76, 16}, 9.f), std::pair(Vec2{14, 42}, 6.f)})
    pen.Corners({{at.x, at.y - size},
                 {at.x + size * 0.25f, at.y - size * 0.25f},
                 {at.x + size, at.y},
                 {at.x + size * 0.25f, at.y + size * 0.25f},
                 {at.x, at.y + size},
                 {at.x - size * 0.25f, at.y + size * 0.25f},
                 {at.x - size, at.y},
                 {at.x - size * 0.25f, at.y - size * 0.25f}})
        .Fill(kWhite);
}

void Clover(Bitmap& into, float) {
  Pen pen(into, kSquare);
  pen.Curve({{51, 52}, {56, 76}, {68, 93}}).Line(kGreen.dark, 13);
  pen.Curve({{51, 52}, {56, 76}, {68, 93}}).Line(kGreen.base, 7);
  const auto leaf = [&](float turn, bool isEdge) {
    Pen part = pen.At({50, 46}, 1, turn);
    part.Blob({{0, 0}, {-19, -12}, {-21, -31}, {-9, -39}, {0, -33}, {9, -39}, {21, -31}, {19, -12}});
    isEdge ? part.Line(kGreen.dark, 7) : part.Fill({Rgb(0xa4f060), Rgb(0x2fae38)});
  };
  for (const bool isEdge : {true, false})
    for (const float turn : {45.f, 135.f, 225.f, 315.f}) leaf(turn, isEdge);
  for (const float turn : {45.f, 135.f, 225.f, 315.f})
    pen.At({50, 46}, 1, turn).Curve({{0, -6}, {0, -24}}).Line(kGreen.dark.WithAlpha(0.55f), 3);
  Shine(pen, {25, 22}, {7, 3.5f}, -45);
  Shine(pen, {69, 17}, {6, 3}, -35);
}

void PiggyCoin(Bitmap& into, float) {
  Pen pen(into, kSquare);
  pen.Disc({50, 50}, 46).Body({Rgb(0xfff3b0), Rgb(0xf0a012)}, kGold.dark);
  pen.Disc({50, 50}, 38).Fill({Rgb(0xe58a0a), Rgb(0xffc840)});
  DrawPigHead(pen.At({20, 5}, 0.6f), kPigSkin);
  pen.Block({0, 61, 100, 36}, 12).Body({Rgb(0x8a2a6a), Rgb(0x4c1350)}, kGold.light, 2.5f);
}

void Pig(Bitmap& into, const Tone& skin, const Tone& ground) {
  Pen pen(into, kSquare);
  pen.Block({5, 5, 90, 90}, 20).Body({ground.light, ground.base}, ground.dark);
  pen.Block({10, 10, 80, 80}, 16).Fill({ground.base, ground.dark});
  DrawPigHead(pen.At({6, 6}, 0.88f), skin);
}
void PiggyPink(Bitmap& into, float) { Pig(into, kPigSkin, kTeal); }
void PiggyGold(Bitmap& into, float) { Pig(into, kGoldSkin, kRed); }

void JackpotKey(Bitmap& into, float) {
  Pen pen(into, kSquare);
  pen.Disc({50, 50}, 45).Body(kRed);
  pen.Disc({50, 50}, 37).Fill({kRed.dark, kRed.base});
  const auto key = [&](Color color, float more) {
    Pen part = pen.At({50, 50}, 1, 45);
    part.Disc({0, -21}, 12).Line(color, 9 + more);
    part.Curve({{0, -8}, {0, 33}}).Line(color, 9 + more);
    part.Curve({{0, 30}, {14, 30}}).Line(color, 8 + more);
    part.Curve({{0, 17}, {12, 17}}).Line(color, 8 + more);
  };
  key(kGold.dark, 6), key(kGold.base, 0);
  pen.At({50, 50}, 1, 45).Curve({{-1.5f, -6}, {-1.5f, 32}}).Line(kGold.light, 3);
}

template <const Tone& tone, int stars>
void Jackpot(Bitmap& into, float) {
  constexpr std::string_view kWords[] = {"MINI", "MINOR", "MAJOR", "GRAND"};
  Pen pen(into, kSquare);
  pen.Blob({{50, 3}, {72, 9}, {92, 10}, {94, 44}, {80, 76}, {50, 97}, {20, 76}, {6, 44}, {8, 10}, {28, 9}})
      .Body({Rgb(0xfff3b0), Rgb(0xf0a012)}, kGold.dark);
  pen.Blob({{50, 11}, {71, 16}, {85, 18}, {86, 44}, {74, 70}, {50, 88}, {26, 70}, {14, 44}, {15, 18}, {29, 16}})
      .Fill({tone.light, tone.dark});
  for (int i = 0; i < stars; ++i) {
    const float x = 50 + (float(i) - float(stars - 1) / 2) * 16;
    Bitmap star(std::max(1, into.width / 5), std::max(1, into.height / 5));
    shapes::Star(star, kGold);
    into.Put(star, int((x - 10) / 100 * float(into.width)), into.height * 17 / 100);
  }
  pen.Block({1, 40, 98, 28}, 9).Body({Darker(tone.dark, 0.2f), Darker(tone.dark, 0.5f)}, kGold.light, 2.5f);
  PutWord(into, kWords[stars - 1], {0.0f, 0.43f, 1, 0.22f}, kText);
}

// --- Figures ---

constexpr Vec2 kHost{260, 424}, kWalker{100, 130};

void Host(Bitmap& into, float) {
  Pen pen = Pen(into, kHost).At({0, 22}, 1);
  pen.Oval({130, 384}, {92, 12}).Fill(Color{0, 0, 0, 0.3f});
  for (const float x : {92.f, 168.f}) {  // draws the legs, with shoes
    pen.Block({x - 20, 320, 40, 54}, 14).Body({Rgb(0x3d55b8), Rgb(0x26357e)}, Rgb(0x151d4a), 4);
    pen.Oval({x, 374}, {29, 13}).Body({Rgb(0x8a4a22), Rgb(0x542a10)}, Rgb(0x2c1406), 4);
  }
  // Draws the raised arm.
  pen.Curve({{196, 242}, {226, 226}, {230, 190}}).Line(kPigSkin.dark, 42);
  pen.Curve({{196, 242}, {226, 226}, {230, 190}}).Line(Rgb(0xfff4e8), 34);
  pen.Disc({229, 178}, 19).Body(kPigSkin, 4);
  // Draws the body: a shirt, a green waistcoat, and a bow tie.
  pen.Blob({{130, 196}, {186, 214}, {212, 272}, {192, 334}, {130, 350}, {68, 334}, {48, 272}, {74, 214}})
      .Body({Rgb(0xffffff), Rgb(0xe6d8f0)}, kPigSkin.dark, 4);
  pen.Blob({{130, 196}, {186, 214}, {212, 272}, {192, 334}, {130, 350}, {68, 334}, {48, 272}, {74, 214}}).Clip();
  for (const float side : {-1.f, 1.f})
    pen.Corners({{130 + side * 34, 190},
                 {130 + side * 6, 270},
                 {130 + side * 6, 360},
                 {130 + side * 100, 360},
                 {130 + side * 100, 190}})
        .Body({kGreen.base, kGreen.dark}, Rgb(0x0e4a20), 3);
  pen.Unclip();
  for (const float y : {290.f, 316.f}) pen.Disc({130 - 14, y}, 5).Body(kGold, 2);
  pen.Curve({{64, 246}, {38, 278}, {58, 306}}).Line(kPigSkin.dark, 42);
  pen.Curve({{64, 246}, {38, 278}, {58, 306}}).Line(Rgb(0xfff4e8), 34);
  pen.Disc({66, 308}, 19).Body(kPigSkin, 4);
  DrawPigHead(pen.At({30, 44}, 2), kPigSkin);
  for (const float side : {-1.f, 1.f})
    pen.Corners({{130, 228}, {130 + side * 32, 212}, {130 + side * 32, 246}}).Body(kRed, 4);
  pen.Disc({130, 229}, 9).Body(kRed, 4);
  DrawPigHat(pen.At({30, 44}, 2));
  // Draws the coin in the raised hand.
  pen.Disc({229, 150}, 24).Body({Rgb(0xfff3b0), Rgb(0xf0a012)}, kGold.dark, 4);
  pen.Disc({229, 150}, 15).Fill({Rgb(0xe58a0a), Rgb(0xffc840)});
}

void Walker(Bitmap& into, float) {  // a pin that marks the player's place on the map
  Pen pen = Pen(into, kWalker).At({0, 10}, 1);
  pen.Oval({50, 115}, {16, 4}).Fill(Color{0, 0, 0, 0.35f});
  pen.Corners({{32, 86}, {68, 86}, {50, 114}}).Body(kGold, 4);
  pen.Disc({50, 52}, 43).Body({kGold.light, kGold.base}, kGold.dark, 4);
  pen.Disc({50, 52}, 36).Fill({kBlue.light, kBlue.base});
  DrawPigHead(pen.At({10, 14}, 0.8f), kPigSkin);
  DrawPigHat(pen.At({10, 14}, 0.8f));
}

// --- Boosters ---

void Badge(Pen& pen, const Tone& tone) {
  pen.Disc({50, 50}, 45).Body({Rgb(0xfff3b0), Rgb(0xf0a012)}, kGold.dark);
  pen.Disc({50, 50}, 38).Fill({tone.light, tone.dark});
}
void Plus(Pen pen) {  // draws into an area of 30 x 30 units
  for (const auto& [color, width] : {std::pair(Rgb(0x0e4a20), 17.f), std::pair(kWhite, 9.f)}) {
    pen.Curve({{15, 4}, {15, 26}}).Line(color, width);
    pen.Curve({{4, 15}, {26, 15}}).Line(color, width);
  }
}
void ExtraSpins(Bitmap& into, float) {
  Pen pen(into, kSquare);
  Badge(pen, kBlue);
  std::vector<Vec2> arc;
  for (int i = 0; i <= 12; ++i) {
    const float turn = float(i) * 0.4f - 1.1f;
    arc.push_back({50 + 22 * std::cos(turn), 50 + 22 * std::sin(turn)});
  }
  for (const auto& [color, more] : {std::pair(kBlue.dark, 7.f), std::pair(kWhite, 0.f)}) {
    pen.Curve(arc).Line(color, 8 + more);
    pen.Corners({{46, 18}, {66, 31}, {46, 42}}).Body(color, color, 1 + more / 2);
  }
  Plus(pen.At({64, 62}, 1));
}
void BiggerPiggies(Bitmap& into, float) {
  Pen pen(into, kSquare);
  Badge(pen, kPurple);
  DrawPigHead(pen.At({14, 14}, 0.68f), kPigSkin);
  pen.Corners({{79, 55}, {97, 76}, {87, 76}, {87, 95}, {71, 95}, {71, 76}, {61, 76}}).Body(kGreen);
}
void Rows(Bitmap& into, int more) {
  Pen pen(into, kSquare);
  Badge(pen, more == 1 ? kTeal : kPink);
  constexpr int kRows = 4;
  for (int row = 0; row < kRows; ++row)
    for (int reel = 0; reel < 3; ++reel) {
      const bool isNew = row < more;
      const Box cell{27 + float(reel) * 16, 22 + float(row) * 14.5f, 13.5f, 12};
      pen.Block(cell, 3).Body(isNew ? Gradient{Rgb(0xffffff), kGold.base} : Gradient{Rgb(0x5a3a8e), Rgb(0x36205e)},
                              isNew ? kGold.dark : Rgb(0x1e0f45), 1.5f);
    }
  Plus(pen.At({64, 62}, 1));
}
void OneMoreRow(Bitmap& into, float) { Rows(into, 1); }
void TwoMoreRows(Bitmap& into, float) { Rows(into, 2); }
void Super(Bitmap& into, float) {
  Pen pen(into, kSquare);
  Badge(pen, kRed);
  pen.Corners({{50, 6}, {61, 33}, {92, 36}, {69, 56}, {76, 87}, {50, 71}, {24, 87}, {31, 56}, {8, 36}, {39, 33}})
      .Body(kGold);
  DrawPigHead(pen.At({26, 25}, 0.48f), kPigSkin);
}

// --- Marks, wheel, row lock and meter ---

void Mark(Bitmap& into, const Tone& tone, void (*sign)(Bitmap&, Color)) {
  shapes::Knob(into, 1, tone);
  sign(into, kText);
}
void Right(Bitmap& into, float) { Mark(into, kGreen, shapes::Check); }
void Wrong(Bitmap& into, float) { Mark(into, kRed, shapes::Cross); }

void WheelFour(Bitmap& into, float) {
  Pen pen(into, {600, 600});
  const Vec2 middle{300, 300};
  pen.Disc(middle, 292).Body({Rgb(0xfff3b0), Rgb(0xc8760c)}, kGold.dark, 6);
  pen.Disc(middle, 252).Clip();
  const Tone* const tones[] = {&kRed, &kBlue, &kGreen, &kPurple};
  for (int i = 0; i < 4; ++i) {
    Pen part = pen.At(middle, 1, float(i) * -90);
    part.Corners({{0, 0}, {-300, -300}, {300, -300}}).Fill(tones[i]->base);
    part.Glow({0, -150}, 210, tones[i]->light.WithAlpha(0.8f));
  }
  pen.Unclip();
  for (const float turn : {45.f, 135.f, 225.f, 315.f})
    pen.At(middle, 1, turn).Curve({{0, -60}, {0, -250}}).Line(Rgb(0xffe27a), 9);
  pen.Disc(middle, 252).Line(kGold.dark, 8);
  for (int i = 0; i < 24; ++i)
    pen.At(middle, 1, float(i) * 15).Disc({0, -272}, i % 2 ? 7 : 10).Fill(i % 2 ? Rgb(0xff8f3a) : kWhite);
  pen.Disc(middle, 66).Body({Rgb(0xfff3b0), Rgb(0xe0920c)}, kGold.dark, 6);
  DrawPigHead(pen.At({246, 244}, 1.08f), kPigSkin);
}
void WheelPointer(Bitmap& into, float) {  // draws a pointer that points down
  Pen pen(into, {100, 130});
  pen.Blob({{50, 6}, {84, 20}, {88, 52}, {50, 124}, {12, 52}, {16, 20}}).Body(kRed, 5);
  pen.Disc({50, 42}, 18).Body(kGold, 4);
}

void RowLock(Bitmap& into, float) {  // draws a lock that covers a whole row
  Pen pen(into, kRow, Pen::Fit::Fill);
  pen.Block({3, 3, 694, 134}, 12).Body({Rgb(0x7a4ab8), Rgb(0x32145e)}, kGold.dark);
  pen.Block({11, 11, 678, 118}, 9).Line(kGold.base, 3);
  for (int i = 0; i < 27; ++i) {
    const float x = 38 + float(i) * 24;
    for (const auto& [color, width] : {std::pair(Rgb(0x2c2440), 11.f), std::pair(Rgb(0xc4bedb), 5.f)})
      i % 2 ? pen.Curve({{x - 12, 70}, {x + 12, 70}}).Line(color, width)
            : pen.Oval({x, 70}, {14, 10}).Line(color, width);
  }
  Bitmap lock(into.height * 9 / 10, into.height * 9 / 10);
  shapes::Lock(lock, kGold);
  into.Put(lock, (into.width - lock.width) / 2, (into.height - lock.height) / 2);
}

// Draws an empty meter: two rims, and a dark groove for the filling.
void Meter(Bitmap& into, float scale) {
  const Box all{0, 0, float(into.width), float(into.height)};
  const float radius = all.height / 2;
  FillRound(into, all, radius, {kGold.light, kGold.dark});
  FillRound(into, all.Inset(3 * scale), radius, {Rgb(0xff9cc4), Rgb(0xb03a78)});
  FillRound(into, all.Inset(8 * scale), radius, kGold.dark);
  FillRound(into, all.Inset(10 * scale), radius, {Rgb(0x2a0c2e), Rgb(0x5a2250)});
}
void MeterFill(Bitmap& into, float scale) {
  const Box all{0, 0, float(into.width), float(into.height)};
  FillRound(into, all, all.height / 2, {Rgb(0xffe86a), Rgb(0xf58a1c)});
  Box shine = all.Inset(5 * scale);
  shine.height *= 0.4f;
  FillRound(into, shine, shine.height / 2, kWhite.WithAlpha(0.5f));
}

constexpr Vec2 kSymbol{118, 118};
void Sign(Bitmap& into, float) {
  const Pen pen = Pen(into, {100, 126}).At({0, 29}, 1);
  DrawPigHead(pen, kPigSkin);
  DrawPigHat(pen);
}

constexpr NamedPicture kPictures[] = {
    {"sign_1001", {100, 126}, Sign},
    {"moneybag", kSymbol, MoneyBag},
    {"goldbars", kSymbol, GoldBars},
    {"clover", kSymbol, Clover},
    {"piggy_coin", kSymbol, PiggyCoin},
    {"piggy_pink", kSymbol, PiggyPink},
    {"piggy_gold", kSymbol, PiggyGold},
    {"jackpot_key", kSymbol, JackpotKey},
    {"jackpot_mini", kSymbol, Jackpot<kGreen, 1>},
    {"jackpot_minor", kSymbol, Jackpot<kBlue, 2>},
    {"jackpot_major", kSymbol, Jackpot<kPurple, 3>},
    {"jackpot_grand", kSymbol, Jackpot<kRed, 4>},
    {"piggy_host", kHost, Host},
    {"piggy_walker", kWalker, Walker},
    {"booster_1", kSquare, ExtraSpins},
    {"booster_2", kSquare, BiggerPiggies},
    {"booster_3", kSquare, OneMoreRow},
    {"booster_4", kSquare, TwoMoreRows},
    {"booster_5", kSquare, Super},
    {"sign_right", {64, 64}, Right},
    {"sign_wrong", {64, 64}, Wrong},
    {"wheel_four", {600, 600}, WheelFour},
    {"wheel_pointer", {100, 130}, WheelPointer},
    {"row_lock", kRow, RowLock},
    {"piggy_meter", {560, 72}, Meter},
    {"piggy_meter_fill", {540, 52}, MeterFill},
};

}  // namespace

std::span<const NamedPicture> PiggySymbols() { return kPictures; }

void DrawPigHead(Pen pen, const Tone& skin) {
  for (const float side : {-1.f, 1.f}) {
    const auto at = [side](float x, float y) { return Vec2{50 + side * x, y}; };
    pen.Blob({at(14, 22), at(26, 10), at(42, 5), at(46, 20), at(40, 38)}).Body({skin.base, skin.base}, skin.dark);
    pen.Blob({at(23, 22), at(30, 14), at(39, 12), at(40, 21), at(36, 30)}).Fill(Lerp(skin.base, skin.dark, 0.45f));
  }
  pen.Oval({50, 54}, {43, 39}).Body(skin);
  for (const float side : {-1.f, 1.f}) {
    const float x = 50 + side * 20;
    pen.Oval({50 + side * 31, 64}, {8, 5}).Fill(Lerp(skin.base, kRed.base, 0.5f).WithAlpha(0.5f));
    pen.Oval({x, 44}, {7, 9}).Fill(kSoot);
    pen.Disc({x - 2, 40}, 2.8f).Fill(kWhite);
  }
  pen.Curve({{34, 78}, {50, 86}, {66, 78}}).Line(skin.dark, 4);
  pen.Oval({50, 63}, {17, 12}).Body({Lighter(skin.light, 0.35f), skin.light}, skin.dark, 2.5f);
  for (const float side : {-1.f, 1.f}) pen.Oval({50 + side * 6.5f, 63}, {3, 4.5f}).Fill(skin.dark);
  Shine(pen, {38, 24}, {12, 4}, -14, 0.55f);
}

void DrawPigHat(Pen pen) {
  pen.Blob({{30, -22}, {50, -25}, {70, -22}, {72, 14}, {50, 18}, {28, 14}}).Body({Rgb(0x57459a), Rgb(0x2c1d5c)}, kSoot);
  pen.Blob({{28, 3}, {50, 7}, {72, 3}, {72, 13}, {50, 17}, {28, 13}}).Fill({kGold.light, kGold.base});
  pen.Oval({50, 15}, {34, 6}).Body({Rgb(0x57459a), Rgb(0x2c1d5c)}, kSoot);
}
