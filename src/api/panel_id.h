#pragma once
// A panel is known by a number that follows from its name. A feature names its own panels in its panel_ids.h; those
// that others open, too, stand in api/panels/.
//
//   namespace Define::C_Layer::LayerID {
//   PANEL_ID(UIWishGem);
//   }
//
// It opens as most do, below all that other screens may open: the shop, awards, levels that are reached. Only one that
// opens otherwise needs a row in api/layers.cpp.

#include <string_view>

namespace Define::C_Layer {

namespace LayerID {}  // namespace LayerID

constexpr int PanelId(std::string_view name) {
  unsigned id = 2'166'136'261U;
  for (const char c : name) id = (id ^ static_cast<unsigned char>(c)) * 16'777'619U;
  return static_cast<int>(id >> 1);
}

}  // namespace Define::C_Layer

#define PANEL_ID(name) inline constexpr int name = PanelId(#name)
