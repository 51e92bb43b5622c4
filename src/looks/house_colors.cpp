// Colours of the interface around a machine: panels, bars and ribbons in the machine's colours.

#include "looks/drawings.h"

namespace {

float Light(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

// Returns a colour with the same hue, but with the brightness `light`.
Color WithBrightness(Color color, float light) {
  const float by = light / std::max(0.01f, Light(color));
  return {std::min(1.f, color.r * by), std::min(1.f, color.g * by), std::min(1.f, color.b * by)};
}
// Makes a colour darker if it is brighter than `light`, so that bright letters can be read on it.
Color Darkened(Color color, float light) { return Light(color) <= light ? color : WithBrightness(color, light); }

// True for gold and similar colours. They aren't used for ribbons: darkened enough for light letters, they turn into a
// dull brown.
bool TurnsBrown(Color color) { return color.r >= color.g && color.g > 0.45f * color.r && color.b < 0.55f * color.g; }

float Strength(Color color) { return std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b}); }

}  // namespace

palette::House HouseOf(const MachineLook& look) {
  constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);
  const auto wall = [&](float light) { return WithBrightness(look.bed, light); };
  palette::House house;
  house.night = wall(0.06f), house.dusk = wall(0.18f);
  house.panel = {wall(0.3f), wall(0.15f)};
  house.panelEdge = {Lerp(look.frame, kWhite, 0.4f), Lerp(look.frame, kInk, 0.25f)};
  house.bar = {wall(0.25f), wall(0.07f)};
  house.barEdge = {Lerp(look.frame, kWhite, 0.5f), look.frame};
  std::array colors = {look.accent, look.frame};
  if (Strength(look.frame) >= Strength(look.accent)) std::swap(colors[0], colors[1]);
  const auto* const ribbon = std::ranges::find_if_not(colors, TurnsBrown);
  if (ribbon != colors.end()) house.ribbon = {Darkened(*ribbon, 0.42f), Darkened(*ribbon, 0.24f)};
  house.meter = {wall(0.05f), wall(0.1f)};
  house.well = wall(0.08f);
  house.own = {Lerp(look.frame, kWhite, 0.45f), look.frame, Lerp(look.frame, kInk, 0.5f)};
  return house;
}
