#include "ui/panels/layer_manager.h"

#include "api/downloads.h"
#include "api/layers.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/game.h"
#include "api/scene.h"
#include "api/tips.h"
#include "base/reflection/type_info.h"
#include "base/type_name.h"
#include "engine/log.h"
#include "ui/coins/balance_reconciler.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/cover_watch.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/snapshot.h"

using Define::C_Layer::LayerCfg;
using Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

std::string ClassName(const UIPanel& panel) { return ShortTypeName(typeid(panel)); }

const LayerCfg* FindRow(int id) {
  const LayerCfg* const row = Define::C_Layer::GetLayerCfg(id);
  if (!row) LogError("OpenPanel GameLayerCfg Undefined " + std::to_string(id));
  return row;
}

bool LacksModule(const LayerCfg& row) {
  if (row.xzType == LobbyBtnIDEnum::None) return false;
  const bool lacks = GameApp::Interface().GetSystem<ILobbySystem>()->IsNeedXZModule(row.xzType, false);
  LogInfo("LayerManager OpenPanel CheckXZByType:" + std::to_string(int(row.xzType)) +
          ", isNeedXZ : " + (lacks ? "True" : "False"));
  return lacks;
}

bool IsAtLogin() { return GameApp::Interface().GetSystem<ISceneSystem>()->IsAtLogin(); }

// True if the player has logged out, and the panel would cover the login screen. Such panels don't open any more.
bool IsTooLate(const LayerCfg& row) {
  constexpr int kOfTheLogin[] = {LayerID::UILogin, LayerID::UILoginService, LayerID::UIForceXZTip};
  const bool covers = row.level < UILevel::Toast || row.id == LayerID::UILoading;
  return IsAtLogin() && covers && std::ranges::count(kOfTheLogin, row.id) == 0;
}

PanelInfo InfoOf(const LayerCfg& row, const PanelClass& type, IUIData data) {
  return {
      .UIData = std::move(data), .Level = row.level, .GameObjName = std::string(row.prefabName), .PanelType = &type};
}

bool IsVisible(const Ref<UIPanel>& panel) { return panel && !panel->Leaving() && panel->State() != PanelState::Hide; }

Ref<UIPanel> OpenLoading() {
  const PanelClass* const loading = FindPanelClass(LayerID::UILoading);
  return loading ? UIKit::OpenPanel({.Level = UILevel::Toast, .PanelType = loading}) : nullptr;
}

// Called when the player opens a page: machines that are still downloading then don't open by themselves.
void ForgetDownloads() {
  if (const Ref<IXZSystem> downloads = GameApp::Interface().GetSystem<IXZSystem>(); downloads->CanClearRecord())
    downloads->ClearRecord();
}

void Place(UIPanel& panel, const LayerCfg& row) {
  panel.zIndex = row.zIndex;
  LayerManager::SortChild(row.level);
}

void Toast(int about, const std::string& message) {
  if (about != LayerID::UIToast) LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = message});
}

template <class Test>
void CloseWhere(Test test) {
  std::vector<Ref<UIPanel>> panels;
  for (UIPanel* panel : UIKit::Table())
    if (test(ClassName(*panel))) panels.push_back(panel);
  for (const Ref<UIPanel>& panel : panels) UIKit::ClosePanel(panel);
}

bool Contains(const LayerManager::PanelNames& list, std::string_view name) {
  return std::ranges::find(list, name) != list.end();
}

Ref<UIPanel> FirstOf(std::string_view className) {
  for (UIPanel* panel : UIKit::Table())
    if (ClassName(*panel) == className) return panel;
  return nullptr;
}

}  // namespace

Ref<UIPanel> LayerManager::OpenPanel(int id, IUIData data) {
  if (const PanelClass* type = FindPanelClass(id)) return OpenPanel(id, *type, std::move(data));
  if (const LayerCfg* row = FindRow(id)) {
    LogInfo("LayerManager OpenPanel :" + std::string(row->name) + " is not there yet");
    Toast(id, "Preparing resources...");
  }
  return nullptr;
}

Ref<UIPanel> LayerManager::OpenPanel(int id, const PanelClass& type, IUIData data) {
  const LayerCfg* const row = FindRow(id);
  if (!row) return nullptr;
  const std::string name = FullTypeName(type.type);
  LogInfo("LayerManager OpenPanel :" + name + ", xzType = " + std::string(ValueName(row->xzType)));
  if (IsTooLate(*row) || LacksModule(*row)) return nullptr;
  UIKit::Root().SystemUI->GetOrAdd<CoverWatch>();
  UIKit::Root().SystemUI->GetOrAdd<BalanceReconciler>();
  Ref<UIPanel> loading, opened;
  try {
    if (row->bShowLoading) loading = OpenLoading();
    opened = UIKit::OpenPanel(InfoOf(*row, type, std::move(data)));
    Place(*opened, *row);
    if (row->level == UILevel::System) ForgetDownloads();
  } catch (...) {
    LogException(std::current_exception(), "OpenPanel");
    Toast(id, "ErrorRes " + name);
    LogError("LayerManager OpenPanel " + name + " Failed layerID " + std::to_string(id));
  }
  if (loading) loading->Hide();
  // Returns none if the panel has closed itself while it was opening.
  if (!opened || opened->State() == PanelState::Closed) return nullptr;
  GameApp::Interface().SendEvent(PanelOpenedEvent{.id = id});
  return opened;
}

Ref<UIPanel> LayerManager::FindPanel(std::string_view name) {
  for (UIPanel* panel : UIKit::Table())
    if (panel->Info()->GameObjName == name && !panel->Leaving()) return panel;
  return nullptr;
}

bool LayerManager::IsShown(std::string_view name) { return IsVisible(FindPanel(name)); }

void LayerManager::SortChild(UILevel canvasLevel) {
  const Node& root = *UIKit::Root().GetTransform(canvasLevel);
  // for each panel: its zIndex, its current position (decides between equal values), and its node
  std::vector<std::tuple<int, int, Node*>> order;
  for (Node* child : root.Children()) {
    const auto* panel = child->Get<UIPanel>();
    const int lowest =
        IsSnapshot(*child) && !order.empty() ? std::get<0>(order.back()) : std::numeric_limits<int>::min();
    order.emplace_back(panel ? panel->zIndex : lowest, int(order.size()), child);
  }
  std::ranges::sort(order);
  for (int i = 0; i < int(order.size()); ++i) std::get<Node*>(order[i])->SetSiblingIndex(i);
}

void LayerManager::CloseAllPanel(UILevel level) {
  std::vector<std::string> names;
  for (const Node* child : UIKit::Root().GetTransform(level)->Children())
    if (const auto* panel = child->Get<UIPanel>()) names.push_back(ClassName(*panel));
  std::erase_if(names, [](const std::string& name) { return name == "UILobby" || name == "UILogin"; });
  CloseAllPanel(PanelNames(names.begin(), names.end()));
}

void LayerManager::CloseAllPanel(const PanelNames& list) {
  CloseWhere([&](const std::string& name) { return Contains(list, name); });
}

void LayerManager::CloseAllPanelByIgnore(const PanelNames& arrIgnore) {
  CloseWhere([&](const std::string& name) { return !Contains(arrIgnore, name); });
}

void LayerManager::HidePanel(std::string_view panel) {
  if (const Ref<UIPanel> found = FirstOf(panel)) found->Hide();
}
void LayerManager::ShowPanel(std::string_view panel) {
  if (const Ref<UIPanel> found = FirstOf(panel)) found->Show();
}
