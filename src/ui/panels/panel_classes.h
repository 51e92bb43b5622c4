#pragma once
// Which class a panel is made of, by its layer id. The tables stand in game/game_panels.cpp and with each feature, one
// row a panel; the panel's own file ends with
//
//   template const PanelClass& PanelOf<UISet>();
//
// so that the table need not know more of the class than its name.

#include <span>

#include "framework/ui_panel.h"

template <class T>
const PanelClass& PanelOf();  // its body stands in abstract_view.h

struct PanelRow {
  int id;  // of Define::C_Layer::LayerID
  const PanelClass& (*panel)();
};

std::span<const PanelRow> GamePanels();  // those that belong to no feature

void SetPanelClasses(std::span<const PanelRow> rows);  // in place of all earlier ones
void AddPanelClasses(std::span<const PanelRow> rows);
const PanelClass* FindPanelClass(int id);  // none: it is not there yet
