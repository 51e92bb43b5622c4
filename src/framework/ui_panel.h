#pragma once
// Panels: screens and parts of screens that are opened by their class.
//
//   struct UIToastData : UIPanelData { std::string text; };
//   class UIToast : public UIPanel {
//     Element<Text> label{*this, "label"};
//     void OnOpen() override { label->SetText(Data<UIToastData>()->text); }
//   };
//   UIKit::OpenPanel<UIToast>(UILevel::Toast, UIToastData{.text = "Saved"});

#include <concepts>
#include <functional>
#include <memory>
#include <string>

#include "engine/assets.h"
#include "engine/node.h"
#include "framework/ui_level.h"

inline namespace Ostrel {

// Base of what panels are opened with: a struct for each panel, named after it.
struct UIPanelData {};

// Open arguments of any such struct, or none. Copies share them.
class IUIData {
 public:
  IUIData() = default;
  IUIData(std::nullptr_t) {}
  template <std::derived_from<UIPanelData> T>
  IUIData(T data) : held_(std::make_shared<Held<T>>(std::move(data))) {}

  explicit operator bool() const { return held_ != nullptr; }
  template <class T>
  std::shared_ptr<T> As() const {  // none when they are of another class
    T* data = dynamic_cast<T*>(held_.get());
    return data ? std::shared_ptr<T>(held_, data) : nullptr;
  }

 private:
  struct Any {
    virtual ~Any() = default;
  };
  template <class T>
  struct Held final : Any, T {
    explicit Held(T data) : T(std::move(data)) {}
  };
  std::shared_ptr<Any> held_;
};

class UIPanel;

// A panel's class, as far as the kit must know it.
struct PanelClass {
  const std::type_info& type;
  UIPanel* (*on)(Node& node);  // the panel of that class on a node, which gets it when it has none
  std::string Name() const;    // without name spaces: also the name of its template
};
template <class T>
inline const PanelClass kPanelClass{typeid(T), [](Node& node) -> UIPanel* { return node.GetOrAdd<T>(); }};

// How a panel was opened; enough to open it again.
struct PanelInfo {
  IUIData UIData;
  UILevel Level = UILevel::Common;
  std::string AssetBundleName, GameObjName;
  const PanelClass* PanelType = nullptr;
};

enum class PanelState { Opening, Hide, Closed };

// Where a panel's template comes from. It stays loaded as long as this lives.
struct IPanelLoader {
  virtual ~IPanelLoader() = default;
  virtual AssetRef<Template> LoadPanelPrefab(const PanelInfo& panel) = 0;  // none, with a log line, when it is missing
  virtual Task<AssetRef<Template>> LoadPanelPrefabAsync(PanelInfo panel) = 0;
};

class UIPanel : public Component {
 public:
  int zIndex = 0;  // its place in the drawing order of its level; set by whoever sorts the level

  const std::shared_ptr<PanelInfo>& Info() const { return mInfo; }  // none after it was closed
  PanelState State() const { return mState; }
  // From the beginning of its close on, which may come after a closing animation. Who opens its class gets a new panel.
  virtual bool Leaving() const { return mClosing; }

  void Show();
  void Hide();
  virtual void CloseSelf();  // closes it through the kit; a panel with a closing animation plays it first
  void OnClosed(
      std::function<void()> closed);  // called once, at the beginning of the next close; replaces an earlier one

 protected:
  // What a panel does at its moments. None of these needs to be called on the base.
  virtual void OnInit() {}  // once, when it was made
  virtual void OnOpen() {}  // each time it is opened, also when it is open already
  virtual void OnShow() {}
  virtual void OnHide() {}
  virtual void OnClose() {}

  // What a base does for all its panels, each before the panel's own step. An override calls its own base's.
  virtual void BeforeInit() {}
  virtual void BeforeOpen() {}
  virtual void BeforeShow() {}
  virtual void BeforeClose() {}

  // What it was opened with the last time; a new T when that was nothing, or of another class.
  template <class T>
  std::shared_ptr<T> Data() {
    if (!mUIData.As<T>()) mUIData = T();
    return mUIData.As<T>();
  }
  void Back();  // closes it, and opens the panel that was parked last

 private:
  friend class UIKit;
  friend class UIPanelStack;
  void Init(const IUIData& data);
  void Open(const IUIData& data);
  void Close();
  std::unique_ptr<IPanelLoader> mLoader;
  std::shared_ptr<PanelInfo> mInfo;
  IUIData mUIData;
  std::function<void()> mOnClosed;
  PanelState mState = PanelState::Opening;
  bool mClosing = false;
};

}  // namespace Ostrel
