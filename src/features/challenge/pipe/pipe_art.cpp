// Draws the background and the panels of the pipe game: a tiled wall, and enamel plates in copper frames.

#include "features/challenge/pipe/pipe_art.h"
#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"

using namespace palette;

namespace {

constexpr Tone kCopper{Rgb(0xffc59a), Rgb(0xc96f3b), Rgb(0x7c3516)};
constexpr Tone kButtonTone{Rgb(0x6cc0da), Rgb(0x1c7f9f), Rgb(0x0c4660)};
constexpr Color kPanelColor = Rgb(0x06243a);

Box All(const Bitmap& into) { return {0, 0, float(into.width), float(into.height)}; }

// Draws a tiled wall, with light from above.
void DrawWall(Bitmap& into, float scale) {
  constexpr float kTileSize = 90, kJointWidth = 5, kRimWidth = 2;
  constexpr Color kLight = Rgb(0x1b6287), kDark = Rgb(0x06202f), kShade = Rgb(0x000000, 0.22F),
                  kShine = Rgb(0xffffff, 0.05F);
  const Box all = All(into);
  for (int y = 0; y < into.height; ++y) {
    const float v = (float(y) + 0.5F) / all.height - 0.3F;
    for (int x = 0; x < into.width; ++x) {
      const float u = (float(x) + 0.5F) / all.width - 0.5F;
      const Color color = Lerp(kLight, kDark, std::min(1.F, std::sqrt(u * u * 1.4F + v * v) * 1.5F));
      const float noise = (float((x * 11 + y * 5 + (x ^ y) * 3) & 15) - 7.5F) / 16 / 255;
      into.Row(y)[x] = PixelOf({color.r + noise, color.g + noise, color.b + noise, 1});
    }
  }
  const float joint = kJointWidth * scale, rim = kRimWidth * scale;
  for (float x = std::fmod(all.width / 2, kTileSize * scale); x < all.width; x += kTileSize * scale) {
    FillRound(into, {x, 0, joint, all.height}, 0, kShade);
    FillRound(into, {x + joint, 0, rim, all.height}, 0, kShine);
  }
  for (float y = 0; y < all.height; y += kTileSize * scale) {
    FillRound(into, {0, y, all.width, joint}, 0, kShade);
    FillRound(into, {0, y + joint, all.width, rim}, 0, kShine);
  }
}

void DrawPanel(Bitmap& into, float scale) {
  constexpr float kMinSizeForRivets = 260, kRivet = 5, kInset = 20;
  const Box all = All(into);
  const float radius = std::min(24 * scale, std::min(all.width, all.height) / 4), edge = std::max(1.F, 4 * scale);
  FillRound(into, all, radius, {kCopper.light, kCopper.dark});
  FillRound(into, all.Inset(edge), radius - edge, kPanelColor);
  FillRound(into, all.Inset(edge * 1.5F), radius - edge * 1.5F, {Rgb(0x1c6e9a), Rgb(0x0d3b5a)});
  Box shine = all.Inset(edge * 2);
  shine.height = std::min(shine.height, 60 * scale);
  FillRound(into, shine, radius - 2 * edge, {Rgb(0xffffff, 0.14F), Rgb(0xffffff, 0)});
  if (std::min(all.width, all.height) < kMinSizeForRivets * scale) return;
  for (const float x : {kInset * scale, all.width - kInset * scale})
    for (const float y : {kInset * scale, all.height - kInset * scale}) {
      FillShape(into, all, CircleAt({x, y + scale}, (kRivet + 1) * scale), kPanelColor);
      FillShape(into, {x - kRivet * scale, y - kRivet * scale, 2 * kRivet * scale, 2 * kRivet * scale},
                CircleAt({x, y}, kRivet * scale), {kCopper.light, kCopper.dark});
    }
}

// Draws the ribbon behind titles, as a pipe with a flange at each end.
void DrawRibbon(Bitmap& into, float scale) {
  const float flange = 26 * scale, edge = std::max(1.F, 2 * scale), in = 7 * scale;
  const Box all = All(into);
  const Box pipe{flange / 2, in, all.width - flange, all.height - 2 * in};
  FillRound(into, pipe, 2 * scale, Darker(kCopper.dark, 0.5F));
  FillRound(into, pipe.Inset(edge), 0, {Rgb(0xb4552c), Rgb(0x5a210f)});
  Box shine = pipe.Inset(edge);
  shine.y += shine.height * 0.12F, shine.height *= 0.16F;
  FillRound(into, shine, shine.height / 2, Rgb(0xffffff, 0.28F));
  for (const float x : {0.F, all.width - flange}) {
    const Box ring{x, 0, flange, all.height};
    FillRound(into, ring, 7 * scale, Darker(kCopper.dark, 0.5F));
    FillRound(into, ring.Inset(edge), 5 * scale, {kCopper.light, kCopper.dark});
  }
}

void Meter(Bitmap& into, float scale, Gradient rim, Gradient room) {
  const Box all = All(into);
  const float radius = std::min(18 * scale, all.height / 2), edge = std::max(1.5F, 3 * scale);
  FillRound(into, all, radius, rim);
  FillRound(into, all.Inset(edge), radius - edge, room);
}
void DrawMeter(Bitmap& into, float scale) {
  Meter(into, scale, {Rgb(0x7fd4f2), Rgb(0x1f6f96)}, {Rgb(0x03121c), Rgb(0x0b3048)});
}
// Draws the background of highlighted rows, such as the player's own row in the ranking.
void DrawOwn(Bitmap& into, float scale) {
  Meter(into, scale, {kGold.light, kGold.base}, {Rgb(0x1c6e9a), Rgb(0x0d4a70)});
}

// Draws the background of the three reels, shaded like drums.
void DrawReels(Bitmap& into, float scale) {
  constexpr int kReels = 3;
  constexpr Color kFrontColor = Rgb(0x1d6f97), kBackColor = Rgb(0x08263a);
  const Box all = All(into);
  const float width = all.width / kReels, edge = std::max(1.F, 3 * scale);
  FillRound(into, all, 10 * scale, {kCopper.light, kCopper.dark});
  for (int reel = 0; reel < kReels; ++reel) {
    const Box window = Box{width * float(reel), 0, width, all.height}.Inset(edge);
    const float half = window.height / 2;
    FillRound(into, {window.x, window.y, window.width, half}, 0, {kBackColor, kFrontColor});
    FillRound(into, {window.x, window.y + half, window.width, half}, 0, {kFrontColor, kBackColor});
  }
}

// --- Pipes. They are drawn in grey, and the game gives them their colour ---

// Returns the brightness of a cylinder, from 0 to 1. `across`: position across its width, from 0 to 1.
float Shine(float across) {
  constexpr float kEdge = 0.07F, kBody = 0.68F, kHighlightAt = 0.34F, kHighlightWidth = 0.2F;
  if (std::min(across, 1 - across) < kEdge) return 0.3F;
  const float away = (across - kHighlightAt) / kHighlightWidth;
  return kBody - 0.2F * std::max(0.F, across - 0.6F) + (1 - kBody) * std::exp(-away * away);
}
void Cylinder(Bitmap& into, Box part, bool liesDown) {
  const int right = int(part.x + part.width), low = int(part.y + part.height);
  for (int y = int(part.y); y < low; ++y)
    for (int x = int(part.x); x < right; ++x) {
      const float light =
          Shine(liesDown ? (float(y) + 0.5F - part.y) / part.height : (float(x) + 0.5F - part.x) / part.width);
      into.Row(y)[x] = PixelOf({light, light, light, 1});
    }
}
void DrawTube(Bitmap& into, float) { Cylinder(into, All(into), into.width >= into.height); }
void DrawRing(Bitmap& into, float) { Cylinder(into, All(into), into.width < into.height); }
// Draws a piece of a pipe, with a ring at the end that touches the previous piece.
void DrawJoint(Bitmap& into, float scale) {
  constexpr float kInset = 4, kRingWidth = 9;
  const Box all = All(into);
  const bool liesDown = all.width >= all.height;
  const float in = kInset * scale, ring = kRingWidth * scale;
  Cylinder(into, liesDown ? Box{0, in, all.width, all.height - 2 * in} : Box{in, 0, all.width - 2 * in, all.height},
           liesDown);
  Cylinder(into, liesDown ? Box{0, 0, ring, all.height} : Box{0, 0, all.width, ring}, liesDown);
}
void DrawElbow(Bitmap& into, float scale) {
  const Box all = All(into);
  FillRound(into, all, 10 * scale, Rgb(0x4d4d4d));
  FillRound(into, all.Inset(2.5F * scale), 8 * scale, {Rgb(0xd8d8d8), Rgb(0x969696)});
  const float size = all.width * 0.32F;
  FillRound(into, {all.width * 0.2F, all.height * 0.18F, size, size * 0.7F}, size * 0.3F, Rgb(0xffffff), 3 * scale);
}

// --- Tokens ---

void Drop(Pen& pen, Vec2 middle, float size) {
  const auto at = [&](float x, float y) { return middle + Vec2{x, y} * size; };
  pen.Corners({at(0, -1.5F), at(0.86F, -0.1F), at(-0.86F, -0.1F)}).Fill(Rgb(0xf2fcff));
  pen.Disc(at(0, 0.35F), 0.97F * size).Fill({Rgb(0xf2fcff), Rgb(0x9fe0fa)});
}
void DrawToken(Bitmap& into, float) {
  Pen pen(into, {110, 110});
  pen.Disc({55, 55}, 52).Body({kCopper.light, kCopper.base}, Rgb(0x1f0f47), 4);
  pen.Disc({55, 55}, 39).Body({Rgb(0x1a78c2), Rgb(0x38b4ee)}, kCopper.dark, 3);
  Drop(pen, {55, 58}, 19);
}
void DrawMore(Bitmap& into, float scale) {
  DrawToken(into, scale);
  Pen pen(into, {110, 110});
  pen.Disc({82, 82}, 26).Body(kGreen, 4);
  pen.Block({77, 66, 10, 32}, 3).Fill(kText);
  pen.Block({66, 77, 32, 10}, 3).Fill(kText);
}

constexpr NamedPicture kPictures[] = {
    {"pipes_wall", {720, 1560}, DrawWall},
    {"pipes_panel", {600, 400}, DrawPanel},
    {"pipes_ribbon", {420, 84}, DrawRibbon},
    {"pipes_meter", {300, 70}, DrawMeter},
    {"pipes_own", {300, 70}, DrawOwn},
    {"pipes_reels", {555, 186}, DrawReels},
    {"pipes_token", {110, 110}, DrawToken},
    {"pipes_more", {110, 110}, DrawMore},
    {"pipes_button", {240, 92}, [](Bitmap& b, float s) { shapes::Pill(b, s, kButtonTone); }},
    {"pipes_tube", {130, 58}, DrawTube},
    {"pipes_ring", {24, 82}, DrawRing},
    {"pipes_joint", {43, 38}, DrawJoint},
    {"pipes_elbow", {42, 42}, DrawElbow}};

}  // namespace

void AddPipeArt() { AddPictures(kPictures); }
