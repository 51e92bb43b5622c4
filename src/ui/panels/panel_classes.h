#pragma once
// Finds the class of a panel by the panel's ID. The file with a panel's class ends with
//
//   template const PanelClass& PanelOf<UISet>();
//
// so that the tables of panels need only the name of the class.

#include <span>

#include "framework/ui_panel.h"

template <class T>
const PanelClass& PanelOf();  // defined in abstract_view.h

struct PanelRow {
  int id;  // one of Define::C_Layer::LayerID
  const PanelClass& (*panel)();
};

std::span<const PanelRow> GamePanels();  // panels that belong to no feature

void SetPanelClasses(std::span<const PanelRow> rows);  // removes all classes that were set before, and adds these
void AddPanelClasses(std::span<const PanelRow> rows);
const PanelClass* FindPanelClass(int id);  // returns null if no table has a row for this panel
