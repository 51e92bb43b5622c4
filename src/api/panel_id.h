#pragma once
// The IDs of panels, which are hashes of their names. Each feature lists its own panels in its panel_ids.h:
//
//   namespace Define::C_Layer::LayerID {
//   PANEL_ID(UIWishGem);
//   }
//
// Panels that other features open, too, are listed in api/panels/. Panels with an unusual drawing order have a row in
// api/layers.cpp.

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
