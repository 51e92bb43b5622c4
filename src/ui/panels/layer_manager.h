#pragma once
// Opens panels by their ID in the panel table (api/layers.cpp). Panels of the same level are drawn in the table's
// order.
//
//   LayerManager::OpenPanel(LayerID::UISet);                                      // for panels of any feature
//   LayerManager::OpenPanel<UILvlUp>(LayerID::UILvlUp, UILvlUpData{.level = 5});  // if the panel's class is included

#include <string_view>
#include <vector>

#include "framework/ui_panel.h"

namespace LayerManager {

// Opens a panel. Returns none if the panel can't be opened, for example after a logout.
Ref<UIPanel> OpenPanel(int id, IUIData data = {});
Ref<UIPanel> OpenPanel(int id, const PanelClass& type, IUIData data = {});
template <class T>
Ref<T> OpenPanel(int id, IUIData data = {}) {
  return dynamic_cast<T*>(OpenPanel(id, kPanelClass<T>, std::move(data)).Get());
}

// Returns the open panel with that name. None if it isn't open, or is closing.
Ref<UIPanel> FindPanel(std::string_view name);
bool IsShown(std::string_view name);  // true if the panel is open, and not hidden

void SortChild(UILevel canvasLevel);  // sorts the panels of that level in the order of the panel table

// Panels are named by their class, such as CloseAllPanelByIgnore({"UILogin"}). The class itself may be unknown here,
// since it may belong to a feature.
using PanelNames = std::vector<std::string_view>;
void CloseAllPanel(UILevel level);  // closes all panels of that level, except for lobby and login
void CloseAllPanel(const PanelNames& list);
void CloseAllPanelByIgnore(const PanelNames& arrIgnore);
void HidePanel(std::string_view panel);  // hides the first panel of that class
void ShowPanel(std::string_view panel);

}  // namespace LayerManager

struct PanelOpenedEvent {
  int id = 0;
};
