#pragma once
// Panels are screens and parts of screens. They are opened by their class:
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

// The base of the data that is passed to a panel when it is opened. The data of the panel UIToast is called
// UIToastData.
struct UIPanelData {};

// Data for any panel. May be empty. Copies share the same data.
class IUIData {
 public:
  IUIData() = default;
  IUIData(std::nullptr_t) {}
  template <std::derived_from<UIPanelData> T>
  IUIData(T data) : held_(std::make_shared<Held<T>>(std::move(data))) {}

  explicit operator bool() const { return held_ != nullptr; }
  template <class T>
  std::shared_ptr<T> As() const {  // null if the data has another type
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

// Information on a panel's class, for UIKit.
struct PanelClass {
  const std::type_info& type;
  UIPanel* (*on)(Node& node);  // returns the node's panel of that class; adds one if there is none
  std::string Name() const;    // the class's name without name spaces, which is also the name of its template
};
template <class T>
inline const PanelClass kPanelClass{typeid(T), [](Node& node) -> UIPanel* { return node.GetOrAdd<T>(); }};

// The values with which a panel was opened. They are needed to open the panel again.
struct PanelInfo {
  IUIData UIData;
  UILevel Level = UILevel::Common;
  std::string AssetBundleName, GameObjName;
  const PanelClass* PanelType = nullptr;
};

enum class PanelState { Opening, Hide, Closed };

// Loads a panel's template, and keeps it loaded until this loader is destroyed.
struct IPanelLoader {
  virtual ~IPanelLoader() = default;
  // If there is no such template, logs an error and returns null.
  virtual AssetRef<Template> LoadPanelPrefab(const PanelInfo& panel) = 0;
  virtual Task<AssetRef<Template>> LoadPanelPrefabAsync(PanelInfo panel) = 0;
};

class UIPanel : public Component {
 public:
  int zIndex = 0;  // drawing order among the panels of the same level; set by the code that sorts them

  const std::shared_ptr<PanelInfo>& Info() const { return mInfo; }  // null after closing
  PanelState State() const { return mState; }
  // True as soon as the panel begins to close. If its class is opened then, UIKit makes a new panel.
  virtual bool Leaving() const { return mClosing; }

  void Show();
  void Hide();
  virtual void CloseSelf();  // closes the panel; a panel with a closing animation plays it first
  // Calls `closed` when the panel closes the next time. Only one function can be set: a new one replaces it.
  void OnClosed(std::function<void()> closed);

 protected:
  // Steps that a panel may override. The override needn't call the base class.
  virtual void OnInit() {}  // called once, after the panel was made
  virtual void OnOpen() {}  // called each time the panel is opened, even if it is open already
  virtual void OnShow() {}
  virtual void OnHide() {}
  virtual void OnClose() {}

  // Steps for base classes, called before the panel's own steps. An override must call its base class.
  virtual void BeforeInit() {}
  virtual void BeforeOpen() {}
  virtual void BeforeShow() {}
  virtual void BeforeClose() {}

  // The data with which the panel was last opened. If there was none, makes a new T. Data of another type is an error.
  template <class T>
  std::shared_ptr<T> Data() {
    if (mUIData && !mUIData.As<T>()) ReportWrongData(typeid(T));
    if (!mUIData.As<T>()) mUIData = T();
    return mUIData.As<T>();
  }
  void Back();  // closes this panel, and opens the last panel on UIKit's stack

 private:
  friend class UIKit;
  friend class UIPanelStack;
  void ReportWrongData(const std::type_info& wanted) const;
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
