#pragma once
// The class of each panel, by its ID. The tables are in game/game_panels.cpp and in each feature; each panel has a row.
// The file of the panel's class ends with
//
//   template const PanelClass& PanelOf<UISet>();
//
// so that the table needs to know only the class's name.

#include <span>

#include "framework/ui_panel.h"

template <class T>
const PanelClass& PanelOf();  // defined in abstract_view.h

struct PanelRow {
  int id;  // of Define::C_Layer::LayerID
  const PanelClass& (*panel)();
};

std::span<const PanelRow> GamePanels();  // panels that belong to no feature

void SetPanelClasses(std::span<const PanelRow> rows);  // replaces the classes of all panels
void AddPanelClasses(std::span<const PanelRow> rows);
const PanelClass* FindPanelClass(int id);  // none: no table has it
