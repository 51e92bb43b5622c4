// Draws a machine's sign: a card for the lobby, or a banner where there is more space.

#include "looks/drawings.h"
#include "looks/fill.h"

namespace {

constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);
const Lettering kFirst, kSecond{{Rgb(0xfff3b0), Rgb(0xf9b320)}};

// Draws a sign's background. `light`: the point from which the rays start. `line`: the horizon's height, from 0 to 1.
void DrawGround(Bitmap& into, const MachineLook& look, float radius, float edge, Vec2 light, float line) {
  const Box all{0, 0, float(into.width), float(into.height)}, card = all.Inset(edge);
  const Scenery& scene = look.Scene("");
  const float h = all.height, inner = radius - edge;
  FillRound(into, all, radius, {Lerp(look.frame, kWhite, 0.45f), Lerp(look.frame, kInk, 0.25f)});
  const Color low = Lerp(scene.low, scene.high, 0.35f), ground = Lerp(scene.ground, kInk, 0.15f);
  FillBy(
      into, card, [&](float x, float y) { return AwayFromRound(x, y, card, inner); },
      [&](float x, float y) {
        const float down = y / h;
        const Color color =
            down < line ? Lerp(scene.high, low, down / line) : Lerp(low, ground, std::min(1.f, (down - line) / 0.2f));
        const float turn = std::atan2(y - light.y, x - light.x) * 14 / (2 * std::numbers::pi_v<float>);
        const float aside =
            (std::abs(turn - std::floor(turn) - 0.5f) - 0.25f) * std::hypot(x - light.x, y - light.y) * 6 / 14;
        return Lerp(color, kWhite, 0.17f * std::clamp(0.5f - aside, 0.f, 1.f));
      });
}

void PutFigures(Bitmap& into, const MachineLook& look, Vec2 middle, float size, float aside, float small) {
  PutMiddle(into, DrawFigure(look.sign[2], small, 0.9f), {middle.x + aside, middle.y + size * 0.12f});
  PutMiddle(into, DrawFigure(look.sign[1], small, 0.9f), {middle.x - aside, middle.y + size * 0.12f});
  PutMiddle(into, DrawFigure(look.sign[0], size), middle);
}

}  // namespace

// Draws the machine's tile for the lobby. The lower part stays free, because the lobby shows the machine's jackpot or
// state there.
void DrawCard(Bitmap& into, float, const MachineLook& look) {
  const float w = float(into.width), h = float(into.height), cx = w / 2;
  DrawGround(into, look, h * 0.12f, h * 0.026f, {cx, h * 0.28f}, 0.55f);
  PutFigures(into, look, {cx, h * 0.28f}, h * 0.48f, w * 0.31f, h * 0.29f);
  PutWords(into, look.first, {cx, h * 0.575f}, {w * 0.8f, h * 0.115f}, kFirst);
  PutWords(into, look.second, {cx, h * 0.71f}, {w * 0.88f, h * 0.16f}, kSecond);
}

void DrawBanner(Bitmap& into, float, const MachineLook& look) {
  const float w = float(into.width), h = float(into.height);
  DrawGround(into, look, h * 0.14f, h * 0.03f, {w * 0.27f, h * 0.46f}, 0.62f);
  PutFigures(into, look, {w * 0.27f, h * 0.48f}, h * 0.8f, w * 0.175f, h * 0.44f);
  PutWords(into, look.first, {w * 0.745f, h * 0.23f}, {w * 0.42f, h * 0.2f}, kFirst);
  PutWords(into, look.second, {w * 0.745f, h * 0.49f}, {w * 0.44f, h * 0.28f}, kSecond);
}

void DrawName(Bitmap& into, const MachineLook& look) {
  const float w = float(into.width), h = float(into.height);
  PutWords(into, look.first, {w / 2, h * 0.2f}, {w * 0.9f, h * 0.36f}, kFirst);
  PutWords(into, look.second, {w / 2, h * 0.69f}, {w * 0.98f, h * 0.56f}, kSecond);
}
