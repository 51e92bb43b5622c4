#pragma once
// Buttons that find their handlers by name. For example, a node named "z_ui_btnBuy#coin#Buy" becomes a button. When it
// is pressed, it plays the sound "coin" and calls OnClick_Buy of the components that are connected to it. The part with
// the sound may be missing.
//
//   class ShopView : public SceneViewBehaviour {
//     ShopView() { Handle("OnClick_Buy", [this](Node& button) { Buy(button.name); }); }
//   };

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/singleton.h"
#include "engine/ui.h"

class ClickHandlers {
 public:
  using Handler = std::function<void(Node& button)>;
  const Handler* FindHandler(const std::string& name) const;

 protected:
  void Handle(std::string name, Handler handler) { handlers_[std::move(name)] = std::move(handler); }

 private:
  std::unordered_map<std::string, Handler> handlers_;
};

class UIButton : public Button {
 public:
  void BindSender(Component& sender, const std::string& soundName, const std::string& methonName);
  const std::string& MethonName() const { return mName; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;

 private:
  static constexpr Vec3 downScale{0.9F, 0.9F, 1}, upScale{1, 1, 1};
  AssetRef<AudioClip> audioClip;
  std::vector<Ref<Component>> _sender;
  std::string _methonName, mName;
};

class UIButtonManager : public TBaseSingleton<UIButtonManager> {
 public:
  static constexpr std::string_view UI_BUTTON = "z_ui_btn";
  // Connects the buttons on `root` and its active descendants.
  void AddListenerByRoot(Component& sender, Node& root) const;
  void AddListenerByScene(Component& sender) const;  // connects all buttons in the scene

 private:
  friend TSingleton;
  UIButtonManager() = default;
  static void AddComponentByName(Component& sender, const std::vector<Node*>& nodes);
};
