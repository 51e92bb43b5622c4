// The house's frame around a machine: its panels, bars and ribbons in the machine's colours.

#include "looks/drawings.h"

namespace {

// Light letters are read on it.
Color Deep(Color color, float light) {
  const float own = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
  return own <= light ? color : Darker(color, 1 - light / own);
}

float Strength(Color color) { return std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b}); }

}  // namespace

palette::House HouseOf(const MachineLook& look) {
  constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);
  const auto mixed = [&](float frame, float light) { return Deep(Lerp(look.bed, look.frame, frame), light); };
  palette::House house;
  house.night = mixed(0.05f, 0.07f), house.dusk = mixed(0.45f, 0.19f);
  house.panel = {mixed(0.55f, 0.3f), mixed(0.3f, 0.16f)};
  house.panelEdge = {Lerp(look.frame, kWhite, 0.4f), Lerp(look.frame, kInk, 0.25f)};
  house.bar = {mixed(0.5f, 0.25f), mixed(0.1f, 0.08f)};
  house.barEdge = {Lerp(look.frame, kWhite, 0.5f), look.frame};
  const Color ribbon = Strength(look.accent) > Strength(look.frame) ? look.accent : look.frame;
  house.ribbon = {Deep(ribbon, 0.42f), Deep(ribbon, 0.24f)};
  house.meter = {mixed(0.05f, 0.06f), mixed(0.15f, 0.11f)};
  house.well = mixed(0.1f, 0.08f);
  house.own = {Lerp(look.frame, kWhite, 0.45f), look.frame, Lerp(look.frame, kInk, 0.5f)};
  return house;
}
