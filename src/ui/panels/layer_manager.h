#pragma once
// Opens panels by their id in the panel table, and keeps each level in its order.
//
//   LayerManager::OpenPanel(LayerID::UISet);                                    // of any feature
//   LayerManager::OpenPanel<UILvlUp>(LayerID::UILvlUp, UILvlUpData{.level = 5});  // where the class is at hand

#include <string_view>
#include <vector>

#include "framework/ui_panel.h"

namespace LayerManager {

// None when its module is not there, when the player has logged out, or when it fails: every caller must cope with
// that.
Ref<UIPanel> OpenPanel(int id, IUIData data = {});
Ref<UIPanel> OpenPanel(int id, const PanelClass& type, IUIData data = {});
template <class T>
Ref<T> OpenPanel(int id, IUIData data = {}) {
  return dynamic_cast<T*>(OpenPanel(id, kPanelClass<T>, std::move(data)).Get());
}

// The open panel of that name; one that is just closing doesn't count.
Ref<UIPanel> FindPanel(std::string_view name);
bool IsShown(std::string_view name);  // open, and not hidden

void SortChild(UILevel canvasLevel);  // by their place in the table

// Panels are named by their class, since it may belong to a feature: CloseAllPanelByIgnore({"UILogin"}).
using PanelNames = std::vector<std::string_view>;
void CloseAllPanel(UILevel level);  // all that stand on it but the lobby
void CloseAllPanel(const PanelNames& list);
void CloseAllPanelByIgnore(const PanelNames& arrIgnore);
void HidePanel(std::string_view panel);  // the first of that class
void ShowPanel(std::string_view panel);

}  // namespace LayerManager
