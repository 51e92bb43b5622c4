#pragma once
// A new feature names its panels itself. Their numbers follow from the names:
//
//   static constexpr int kPuzzle = Define::C_Layer::PanelId("UIPuzzle");
//   static constexpr PanelRow kPanels[] = {{kPuzzle, PanelOf<class UIPuzzle>}};
//
// Such a panel opens as most do, below all that other screens may open: the shop, awards, levels that are reached. Only
// one that opens otherwise needs a row in panel_ids.cpp.

#include <string_view>

namespace Define::C_Layer {

constexpr int PanelId(std::string_view name) {
  unsigned id = 2'166'136'261U;
  for (const char c : name) id = (id ^ static_cast<unsigned char>(c)) * 16'777'619U;
  return static_cast<int>(id >> 2 | 1U << 30);  // above the numbers of panel_ids.h
}

void AddLayer(int id);  // unless the panel has a row

}  // namespace Define::C_Layer
