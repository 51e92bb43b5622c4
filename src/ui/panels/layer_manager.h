#pragma once
// Opens panels by their ID in the panel table (api/layers.cpp), and keeps the panels of each level in the table's
// order.
//
//   LayerManager::OpenPanel(LayerID::UISet);                                    // of any feature
//   LayerManager::OpenPanel<UILvlUp>(LayerID::UILvlUp, UILvlUpData{.level = 5});  // where the class is at hand

#include <string_view>
#include <vector>

#include "framework/ui_panel.h"

namespace LayerManager {

// None if the panel's module isn't downloaded, after a logout, or if opening fails. Every caller must handle that.
Ref<UIPanel> OpenPanel(int id, IUIData data = {});
Ref<UIPanel> OpenPanel(int id, const PanelClass& type, IUIData data = {});
template <class T>
Ref<T> OpenPanel(int id, IUIData data = {}) {
  return dynamic_cast<T*>(OpenPanel(id, kPanelClass<T>, std::move(data)).Get());
}

// Returns the open panel with that name. A closing panel doesn't count.
Ref<UIPanel> FindPanel(std::string_view name);
bool IsShown(std::string_view name);  // true: the panel is open, and not hidden

void SortChild(UILevel canvasLevel);  // in the order of the panel table

// Class names of panels, since a class may belong to a feature: CloseAllPanelByIgnore({"UILogin"}).
using PanelNames = std::vector<std::string_view>;
void CloseAllPanel(UILevel level);  // keeps lobby and login open
void CloseAllPanel(const PanelNames& list);
void CloseAllPanelByIgnore(const PanelNames& arrIgnore);
void HidePanel(std::string_view panel);  // hides the first panel of that class
void ShowPanel(std::string_view panel);

}  // namespace LayerManager
