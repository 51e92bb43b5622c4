#pragma once
// The base of every screen, pop-up and part of a screen. A panel declares its elements and writes the steps it needs;
// what all panels do happens before each of them, without a call of the base:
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
// Subscriptions, timers, tweens and loaded assets end with the panel. How a panel is opened: layer_manager.h.

#include "api/game_app.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "framework/res_loader.h"
#include "framework/ui_kit.h"
#include "ui/panels/panel_classes.h"

class UIMask;

using UICloseBack = std::function<void()>;   // when something has closed
using UICancelBack = std::function<void()>;  // when the player cancels

class AbstractView : public UIPanel, public IController {
 public:
  // How it comes and goes. To be set in the panel's constructor or OnInit.
  bool NeedOpenAnim = false;            // it grows and fades in
  bool NeedCloseAnim = false;           // it shrinks and fades out
  bool BShowMask = false;               // a dark backdrop lies behind it
  bool NeedStopSpin = false;            // what lies behind it waits: a running machine, and what opens by itself
  bool BContorlLobby = false;           // the lobby is hidden while it is open
  float performTime = 0.3f;             // of the animations, in seconds
  Vec3 animScale{1.04f, 1.04f, 1.04f};  // how far they overshoot

  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  bool Leaving() const override;

  void CloseSelf() override;
  // The callback runs first. When it opens the same panel again, that is a new one.
  void CloseSelf(const UICloseBack& closeBack);
  void ClickCloseButton();  // what a close button does: CloseButton, once for each opening

  // Closes in the manner of its art: the animator gets that "IntState", and when the motion is over the callback runs,
  // which closes the panel. A second call has no effect.
  void CloseUI(const Ref<Animator>& animator, int intState, UICloseBack callback);
  // Waits until the motion that the animator plays at the end of this frame is over.
  Task<> DelayRunEffectCallback(Ref<Animator> animator, UICloseBack callback);
  Task<> DelayRunEffectCallback(Ref<Animator> animator, std::string stateName, UICloseBack callback);

  void ShowUIMask(Node* parent);
  void CloseUIMask();
  void AddUIMaskBtn();  // a press on the backdrop closes the panel
  const Ref<UIMask>& Mask() const { return mMaskObject; }

  // --- What it loads stays loaded until it closes. A name without an asset gives none, and the error callback. ---
  Ref<Node> LoadPrefabSync(std::string_view assetName, Node* parent = nullptr, std::string_view ownerBundleName = {});
  // The same; the callback gets the object in the next frame.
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
  // Puts it into the image, at its own size.
  void LoadSprite(std::string_view assetName, const Ref<Image>& image, std::string_view ownerBundleName = {},
                  std::function<void(const AssetRef<Sprite>&)> callback = {});

 protected:
  // Both once, before OnInit.
  virtual void OnListenButton() {}
  virtual void OnListenEvent() {}
  virtual void CloseButton() {}  // what the close button does, however often it is pressed

  // Timers that end with the panel, and run on while a table-wide game has stopped the game's time.
  TimerId Every(double seconds, std::function<void()> call);
  TimerId After(double seconds, std::function<void()> call);

  void BeforeInit() override;
  void BeforeOpen() override;
  void BeforeShow() override;
  void BeforeClose() override;

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<CanvasGroup> canvasGroup;
  bool BClosing = false;  // CloseUI has begun

 private:
  using Loaded = std::function<bool(const AssetRef<Asset>&)>;  // false when it is of the wrong kind
  AssetRef<Asset> LoadAssetSync(const ResSearchKeys& keys);
  void LoadAssetAsync(const ResSearchKeys& keys, Loaded loaded, std::function<void()> errCallback);
  void ShowCanvas();
  void Animate(Tween* sequence, std::function<void()> end);
  void StandStill();

  Ref<UIMask> mMaskObject;
  Ref<Tween> showSequence;
  bool closing_ = false;  // the running animation is the closing one
  bool _canClick = true;
};

template <class T>
const PanelClass& PanelOf() {
  return kPanelClass<T>;
}
