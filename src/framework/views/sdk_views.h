#pragma once
// Base classes of the screens that use the SDK directly. OnWake connects the screen's buttons to its handlers by name
// (see ui_button.h).

#include <any>
#include <sstream>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <variant>
#include <vector>

#include "base/resources_manager.h"
#include "framework/views/ui_button.h"
#include "startup/sdk/event_manager.h"
#include "startup/sdk/game_sdk.h"
#include "startup/sdk/module_manager.h"

// Where a screen's template is. `ABName` is the template's bundle; empty: the template is a built-in resource.
struct UISetting {
  std::string ABName, Name;
};

// Named values that belong to a screen: nodes, components, or other values as text. They are set in the screen's
// template.
class Variables {
 public:
  using Value = std::variant<Ref<Object>, std::string>;
  void Add(std::string name, Value value) { entries_.emplace_back(std::move(name), std::move(value)); }

  // The first value of that name. Get<Node>("coins") and Get<Text>("title") return a pointer, or null if there is no
  // such value. Get<int>("price") returns a number, or 0.
  template <class T>
  auto Get(std::string_view name) const {
    const auto found = std::ranges::find(entries_, name, &Entry::first);
    const Value* const value = found == entries_.end() ? nullptr : &found->second;
    if constexpr (std::is_base_of_v<Object, T>) {
      const auto* const object = value ? std::get_if<Ref<Object>>(value) : nullptr;
      return object ? dynamic_cast<T*>(object->Get()) : nullptr;
    } else {
      const auto* const text = value ? std::get_if<std::string>(value) : nullptr;
      T read{};
      if constexpr (std::is_same_v<T, std::string>)
        read = text ? *text : "";
      else if (text)
        std::istringstream(*text) >> std::boolalpha >> read;
      return read;
    }
  }

 private:
  using Entry = std::pair<std::string, Value>;
  std::vector<Entry> entries_;
};

class View : public Component {
 public:
  virtual std::string Name() const { return node ? node->name : ""; }
  virtual void SetName(const std::string& name) { node->name = name; }
  virtual Node* Parent() const { return node->Parent(); }
  virtual Node* Owner() const { return node; }
  virtual bool Visibility() const { return node->ActiveSelf(); }
  virtual void SetVisibility(bool visible) { node->SetActive(visible); }
  virtual void OnVisibilityChanged() {}
  void OnEnable() override { OnVisibilityChanged(); }
  void OnDisable() override { OnVisibilityChanged(); }
};

class SceneViewBehaviour : public View, public ClickHandlers {
 public:
  Variables variables;
  void OnWake() override { UIButtonManager::Instance().AddListenerByRoot(*this, *node); }
  void OnDestroy() override;

 protected:
  template <class T>
  T& Module() const {
    return GameSDK::ModuleMgr().Module<T>();
  }
  // Listens to an event of the SDK, until this view is destroyed.
  int AddListenerEvent(const std::string& eventName, EventManager::Callback callback);
  void DispatchEvent(const std::string& eventName) const { EventManager::Instance().DispatchEvent(eventName); }
  void RemoveEvent(int handle);

 private:
  std::unordered_map<int, std::string> _eventCache;  // names of the events, by their listeners' handles
};

// A window that can appear and disappear with an animation.
class UIViewBahaviour : public View, public ClickHandlers {
 public:
  Variables variables;
  void OnWake() override;
  virtual void OnCreate() {}

  Task<> Show();
  Task<> Hide();
  Task<> Dismiss();  // hides the window, and then destroys it

 protected:
  virtual Task<> Enter() { co_return; }
  virtual Task<> Leave() { co_return; }
};

class UIManager : public BaseEngineManager<UIManager> {
 public:
  // Makes a node from the template and returns its component T. Throws if there is no such template.
  template <class T>
  Task<T*> LoadView(UISetting setting) {
    const AssetRef<Template> found = co_await Locate(setting);
    co_return found->Instantiate(nullptr)->template GetOrAdd<T>();
  }
  template <class T>
  // The window is hidden until Show is called.
  requires std::derived_from<T, UIViewBahaviour> Task<T*> LoadWindow(UISetting setting) {
    T* const window = co_await LoadView<T>(std::move(setting));
    window->SetVisibility(false);
    co_return window;
  }

 private:
  friend TSingleton;
  UIManager() = default;
  Task<AssetRef<Template>> Locate(UISetting setting);
};
