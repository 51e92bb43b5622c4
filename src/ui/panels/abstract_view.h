#pragma once
// The base class of every page, pop-up and part of a page. A panel declares its elements, and overrides the steps that
// it needs. An override doesn't call the base class:
//
//   class UISet : public SystemView {
//     Element<Button> btn_close{*this, "btn_close"};
//     Element<Text> version{*this, "version"};
//
//     void OnListenButton() override { btn_close->Click([this] { ClickCloseButton(); }); }
//     void OnOpen() override {
//       version->SetText(Data<UISetData>()->version);
//       Every(1, [this] { ShowCountdown(); });
//     }
//     void CloseButton() override { CloseSelf(); }
//   };
//
// Subscriptions, timers, tweens and loaded assets end with the panel. layer_manager.h opens panels.

#include "api/game_app.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "framework/res_loader.h"
#include "framework/ui_kit.h"
#include "ui/panels/panel_classes.h"

class UIMask;

using UICloseBack = std::function<void()>;   // called when a panel closes
using UICancelBack = std::function<void()>;  // called when the player cancels

class AbstractView : public UIPanel, public IController {
 public:
  // How the panel opens and closes. Set these values in the panel's constructor or in OnInit.
  bool NeedOpenAnim = false;   // true: the panel grows and fades in
  bool NeedCloseAnim = false;  // true: the panel shrinks and fades out
  bool BShowMask = false;      // true: a dark backdrop is behind the panel
  // If true, the panel pauses the machine, and no pop-up opens by itself.
  bool NeedStopSpin = false;
  bool BContorlLobby = false;           // true: hides the lobby while the panel is open
  float performTime = 0.3f;             // length of each animation, in seconds
  Vec3 animScale{1.04f, 1.04f, 1.04f};  // the largest scale during the animations

  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  bool Leaving() const override;

  void CloseSelf() override;
  // Calls `closeBack`, and then closes the panel. `closeBack` may open the same kind of panel again.
  void CloseSelf(const UICloseBack& closeBack);
  void ClickCloseButton();  // calls CloseButton; further presses have no effect until the panel opens again

  // Plays the closing animation `intState`. Then calls `callback`, which must close the panel.
  void CloseUI(const Ref<Animator>& animator, int intState, UICloseBack callback);
  // Calls `callback` at the end of the animation that was just started. `stateName`: the name of this animation.
  Task<> DelayRunEffectCallback(Ref<Animator> animator, UICloseBack callback);
  Task<> DelayRunEffectCallback(Ref<Animator> animator, std::string stateName, UICloseBack callback);

  void ShowUIMask(Node* parent);
  void CloseUIMask();
  void AddUIMaskBtn();  // lets a press on the dark backdrop close the panel
  const Ref<UIMask>& Mask() const { return mMaskObject; }

  // --- Loading ---
  // Assets stay loaded until the panel closes. Returns null if an asset is missing.
  Ref<Node> LoadPrefabSync(std::string_view assetName, Node* parent = nullptr, std::string_view ownerBundleName = {});
  // Creates a node from a template, and returns it. Also passes the new node to `callback`, but only in the next frame.
  Ref<Node> LoadPrefab(std::string_view assetName, Node* parent, std::function<void(Node*)> callback,
                       std::function<void()> errCallback = {}, std::string_view ownerBundleName = {});
  Ref<Node> InstantiateEx(const AssetRef<Template>& made, Node* parent);

  template <class T>
  AssetRef<T> LoadSync(std::string_view assetName, std::string_view ownerBundleName = {}) {
    return std::dynamic_pointer_cast<const T>(LoadAssetSync({assetName, ownerBundleName, kKindOf<T>}));
  }
  template <class T>
  void LoadAsync(std::string_view assetName, std::string_view ownerBundleName,
                 std::function<void(const AssetRef<T>&)> callback, std::function<void()> errCallback = {}) {
    LoadAssetAsync(
        {assetName, ownerBundleName, kKindOf<T>},
        [callback = std::move(callback)](const AssetRef<Asset>& asset) {
          const AssetRef<T> loaded = std::dynamic_pointer_cast<const T>(asset);
          if (loaded && callback) callback(loaded);
          return loaded != nullptr;
        },
        std::move(errCallback));
  }
  void LoadSprite(std::string_view assetName, std::string_view ownerBundleName,
                  std::function<void(const AssetRef<Sprite>&)> callback, std::function<void()> errCallback = {});
  // Shows the sprite in `image`, which gets the sprite's size.
  void LoadSprite(std::string_view assetName, const Ref<Image>& image, std::string_view ownerBundleName = {},
                  std::function<void(const AssetRef<Sprite>&)> callback = {});

 protected:
  // Called once, before OnInit, to add listeners for buttons and for events.
  virtual void OnListenButton() {}
  virtual void OnListenEvent() {}
  virtual void CloseButton() {}  // called when the player presses the close button

  // Timers that end with the panel. They continue while game time is paused.
  TimerId Every(double seconds, std::function<void()> call);
  TimerId After(double seconds, std::function<void()> call);

  void BeforeInit() override;
  void BeforeOpen() override;
  void BeforeShow() override;
  void BeforeClose() override;

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<CanvasGroup> canvasGroup;
  bool BClosing = false;  // true from the start of closing; callbacks that come late must check this value

 private:
  // Called with a loaded asset. Returns false if the asset has the wrong type.
  using Loaded = std::function<bool(const AssetRef<Asset>&)>;
  AssetRef<Asset> LoadAssetSync(const ResSearchKeys& keys);
  void LoadAssetAsync(const ResSearchKeys& keys, Loaded loaded, std::function<void()> errCallback);
  void ShowCanvas();
  void Animate(Tween* sequence, std::function<void()> end);
  void StandStill();

  Ref<UIMask> mMaskObject;
  Ref<Tween> showSequence;
  bool closing_ = false;  // true: the panel is playing its closing animation
  bool _canClick = true;
};

template <class T>
const PanelClass& PanelOf() {
  return kPanelClass<T>;
}
