#pragma once
// Opens, finds, shows, hides and closes panels.

#include "framework/ui_panel.h"
#include "framework/ui_root.h"

inline namespace Ostrel {

enum class PanelOpenType {
  Single,   // if the panel is open already, uses that one
  Multiple  // always makes a new panel
};

// Panels that were closed and will be opened again later, the last one first. `index` is a number for the caller's own
// use.
class UIPanelStack {
 public:
  struct IndexPanel {
    int index = 0;
    Ref<UIPanel> panel;
  };
  void Push(int index, UIPanel* panel);   // closes the panel and stores how it was opened
  void Push(int index, PanelInfo panel);  // stores a panel that hasn't been opened yet
  std::optional<IndexPanel> PopKey();     // opens the last panel again, with the same data
  void Pop() { PopKey(); }
  bool Countain(const UIPanel& panel) const;  // true if Push has stored this panel

 private:
  struct IndexPanelInfo {
    int index;
    std::shared_ptr<PanelInfo> panelInfo;
  };
  std::vector<IndexPanelInfo> mUIStack;
};

class UIKit {
 public:
  // Opens a panel. `name`: the panel's template; by default, this is the class's name. Throws if there is no such
  // template.
  template <class T>
  static Ref<T> OpenPanel(UILevel level = UILevel::Common, IUIData data = {}, std::string bundle = {},
                          std::string name = {}) {
    return OpenPanel<T>(PanelOpenType::Single, level, std::move(data), std::move(bundle), std::move(name));
  }
  template <class T>
  static Ref<T> OpenPanel(PanelOpenType type, UILevel level = UILevel::Common, IUIData data = {},
                          std::string bundle = {}, std::string name = {}) {
    return As<T>(Open(type, {std::move(data), level, std::move(bundle), std::move(name), &kPanelClass<T>}));
  }
  // Opens a panel by the name of its template. The template says which class the panel has.
  static Ref<UIPanel> OpenPanel(std::string name, UILevel level = UILevel::Common, std::string bundle = {}) {
    return Open(PanelOpenType::Single, {{}, level, std::move(bundle), std::move(name), nullptr});
  }
  static Ref<UIPanel> OpenPanel(PanelInfo panel) { return Open(PanelOpenType::Single, std::move(panel)); }
  template <class T>
  static Task<Ref<T>> OpenPanelAsync(UILevel level = UILevel::Common, IUIData data = {}, std::string bundle = {},
                                     std::string name = {}) {
    PanelInfo panel{std::move(data), level, std::move(bundle), std::move(name), &kPanelClass<T>};
    co_return As<T>(co_await OpenAsync(std::move(panel)));
  }

  // Functions that find panels. If several panels match:
  // - GetPanel, ShowPanel and HidePanel use the first one
  // - ClosePanel closes the last one
  template <class T>
  static Ref<T> GetPanel() {
    return As<T>(Find(&kPanelClass<T>, {}));
  }
  static Ref<UIPanel> GetPanel(std::string_view name) { return Find(nullptr, name); }
  template <class T>
  static void ShowPanel() {
    Show(Find(&kPanelClass<T>, {}));
  }
  static void ShowPanel(std::string_view name) { Show(Find(nullptr, name)); }
  template <class T>
  static void HidePanel() {
    Hide(Find(&kPanelClass<T>, {}));
  }
  static void HidePanel(std::string_view name) { Hide(Find(nullptr, name)); }
  template <class T>
  static void ClosePanel() {
    ClosePanel(FindLast(&kPanelClass<T>, {}));
  }
  static void ClosePanel(std::string_view name) { ClosePanel(FindLast(nullptr, name)); }
  static void ClosePanel(Ref<UIPanel> panel);

  static void ShowAllPanel();
  static void HideAllPanel();
  static void CloseAllPanel();

  // Closes the panel, and opens the last panel on the stack.
  template <class T>
  static void Back() {
    Back(FindLast(&kPanelClass<T>, {}));
  }
  static void Back(std::string_view name) { Back(FindLast(nullptr, name)); }
  static void Back(Ref<UIPanel> panel);

  static std::vector<UIPanel*> Table();  // returns all open panels, in the order in which they were made
  static UIPanelStack& Stack();
  static UIRoot& Root() { return UIRoot::Instance(); }

  // Sets the function that makes loaders for the panels' templates. By default, templates are loaded from the built-in
  // resources.
  static void SetPanelLoader(std::function<std::unique_ptr<IPanelLoader>()> make);

 private:
  friend class UIPanelStack;
  template <class T>
  static Ref<T> As(const Ref<UIPanel>& panel) {
    return dynamic_cast<T*>(panel.Get());
  }
  static Ref<UIPanel> Open(PanelOpenType type, PanelInfo info);
  static Task<Ref<UIPanel>> OpenAsync(PanelInfo info);
  static Ref<UIPanel> OpenAgain(UIPanel& panel, const PanelInfo& info);
  static Ref<UIPanel> Make(PanelInfo info, const AssetRef<Template>& from, std::unique_ptr<IPanelLoader> loader);

  // Functions that find panels by class, by name, or by both.
  static std::vector<UIPanel*> FindAll(const PanelClass* type, std::string_view name);
  static Ref<UIPanel> Find(const PanelClass* type, std::string_view name);  // the first panel that matches
  static Ref<UIPanel> FindOpen(const PanelInfo& info);  // the first panel that matches and isn't being closed
  // The last panel that matches and isn't being closed.
  static Ref<UIPanel> FindLast(const PanelClass* type, std::string_view name);
  static void Show(const Ref<UIPanel>& panel);
  static void Hide(const Ref<UIPanel>& panel);
};

}  // namespace Ostrel
