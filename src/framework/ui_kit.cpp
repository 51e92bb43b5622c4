#include "framework/ui_kit.h"

#include "engine/draw/ahead.h"
#include "engine/resources.h"
#include "engine/time.h"

namespace {

class BuiltInPanelLoader final : public IPanelLoader {
  AssetRef<Template> LoadPanelPrefab(const PanelInfo& panel) override {
    return Resources::Load<Template>(panel.GameObjName);
  }
  Task<AssetRef<Template>> LoadPanelPrefabAsync(PanelInfo panel) override {
    co_await NextFrame();
    co_return LoadPanelPrefab(panel);
  }
};

struct Kit {
  std::function<std::unique_ptr<IPanelLoader>()> makeLoader = [] { return std::make_unique<BuiltInPanelLoader>(); };
  std::vector<Ref<UIPanel>> table;
  UIPanelStack stack;
};
Kit& kit = *new Kit;  // never destroyed, because objects that are destroyed at the program's end still use the kit

void SetDefaultSizeOfPanel(Node& node) {
  node.Fill();
  node.z = 0;
  node.scale = {1, 1, 1};
}

}  // namespace

void UIKit::SetPanelLoader(std::function<std::unique_ptr<IPanelLoader>()> make) { kit.makeLoader = std::move(make); }
UIPanelStack& UIKit::Stack() { return kit.stack; }

std::vector<UIPanel*> UIKit::Table() {
  // Removes panels that were destroyed without ClosePanel.
  std::erase_if(kit.table, [](const Ref<UIPanel>& panel) { return !panel; });
  std::vector<UIPanel*> panels;
  for (const Ref<UIPanel>& panel : kit.table) panels.push_back(panel.Get());
  return panels;
}

std::vector<UIPanel*> UIKit::FindAll(const PanelClass* type, std::string_view name) {
  std::vector<UIPanel*> panels = Table();
  std::erase_if(panels, [&](const UIPanel* panel) {
    const bool wanted = type ? typeid(*panel) == type->type && (name.empty() || panel->mInfo->GameObjName == name)
                             : !name.empty() && panel->mInfo->GameObjName == name;
    return !wanted;
  });
  return panels;
}

Ref<UIPanel> UIKit::Find(const PanelClass* type, std::string_view name) {
  const std::vector<UIPanel*> panels = FindAll(type, name);
  return panels.empty() ? nullptr : panels.front();
}

Ref<UIPanel> UIKit::FindOpen(const PanelInfo& info) {
  for (UIPanel* panel : FindAll(info.PanelType, info.GameObjName))
    if (!panel->Leaving()) return panel;
  return nullptr;
}

Ref<UIPanel> UIKit::FindLast(const PanelClass* type, std::string_view name) {
  std::vector<UIPanel*> panels = FindAll(type, name);
  std::erase_if(panels, [](const UIPanel* panel) { return panel->mClosing; });
  return panels.empty() ? nullptr : panels.back();
}

Ref<UIPanel> UIKit::Open(PanelOpenType type, PanelInfo info) {
  const Ref<UIPanel> open = type == PanelOpenType::Single ? FindOpen(info) : nullptr;
  if (open) return OpenAgain(*open, info);
  std::unique_ptr<IPanelLoader> loader = kit.makeLoader();
  const AssetRef<Template> made = loader->LoadPanelPrefab(info);
  return Make(std::move(info), made, std::move(loader));
}

Task<Ref<UIPanel>> UIKit::OpenAsync(PanelInfo info) {
  if (const Ref<UIPanel> open = FindOpen(info)) co_return OpenAgain(*open, info);
  std::unique_ptr<IPanelLoader> loader = kit.makeLoader();
  const AssetRef<Template> made = co_await loader->LoadPanelPrefabAsync(info);
  // Another call may have opened the panel while the template was loading.
  if (const Ref<UIPanel> open = FindOpen(info)) co_return OpenAgain(*open, info);
  co_return Make(std::move(info), made, std::move(loader));
}

Ref<UIPanel> UIKit::OpenAgain(UIPanel& panel, const PanelInfo& info) {
  if (panel.mInfo->Level != info.Level) Root().SetLevelOfPanel(info.Level, panel);
  panel.mInfo->UIData = info.UIData;
  panel.Open(info.UIData);
  return &panel;
}

Ref<UIPanel> UIKit::Make(PanelInfo info, const AssetRef<Template>& from, std::unique_ptr<IPanelLoader> loader) {
  const std::string name = info.GameObjName.empty() && info.PanelType ? info.PanelType->Name() : info.GameObjName;
  if (!from) throw std::runtime_error("there is no template for the panel " + name);
  Node* const node = from->Instantiate(nullptr);
  UIPanel* const panel = info.PanelType ? info.PanelType->on(*node) : node->Get<UIPanel>();
  if (!panel) {
    node->Destroy();
    throw std::runtime_error("the template " + name + " has no panel");
  }
  node->name = name;
  info.GameObjName = name;
  panel->mLoader = std::move(loader);
  panel->mInfo = std::make_shared<PanelInfo>(info);
  Root().SetLevelOfPanel(info.Level, *panel);
  SetDefaultSizeOfPanel(*node);
  kit.table.push_back(panel);
  try {
    panel->Init(info.UIData);
    DrawAhead(*node);  // prepares all pictures of the panel, also hidden ones, so that they don't delay a later frame
    panel->Open(info.UIData);
  } catch (...) {
    ClosePanel(panel);  // the caller gets only the exception, so it can't close the panel
    throw;
  }
  return panel;
}

void UIKit::ClosePanel(Ref<UIPanel> panel) {
  if (!panel || panel->mClosing) return;
  panel->Close();
  std::erase(kit.table, panel);
  panel->mInfo = nullptr;
}

void UIKit::CloseAllPanel() {
  for (const Ref<UIPanel>& panel : std::vector(kit.table)) ClosePanel(panel);
}
void UIKit::ShowAllPanel() {
  for (const Ref<UIPanel>& panel : std::vector(kit.table)) Show(panel);
}
void UIKit::HideAllPanel() {
  for (const Ref<UIPanel>& panel : std::vector(kit.table)) Hide(panel);
}

void UIKit::Show(const Ref<UIPanel>& panel) {
  if (panel) panel->Show();
}
void UIKit::Hide(const Ref<UIPanel>& panel) {
  if (panel) panel->Hide();
}

void UIKit::Back(Ref<UIPanel> panel) {
  ClosePanel(std::move(panel));
  Stack().Pop();
}

void UIPanelStack::Push(int index, UIPanel* panel) {
  if (!panel || panel->mClosing || !panel->mInfo) return;
  mUIStack.push_back({index, panel->mInfo});
  UIKit::ClosePanel(panel);
}

void UIPanelStack::Push(int index, PanelInfo panel) {
  mUIStack.push_back({index, std::make_shared<PanelInfo>(std::move(panel))});
}

std::optional<UIPanelStack::IndexPanel> UIPanelStack::PopKey() {
  if (mUIStack.empty()) return {};
  const IndexPanelInfo top = std::move(mUIStack.back());
  mUIStack.pop_back();
  return IndexPanel{top.index, UIKit::Open(PanelOpenType::Single, *top.panelInfo)};
}

bool UIPanelStack::Countain(const UIPanel& panel) const {
  return panel.mInfo && std::ranges::count(mUIStack, panel.mInfo, &IndexPanelInfo::panelInfo) > 0;
}
