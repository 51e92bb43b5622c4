#include "ui/panels/abstract_view.h"

#include "api/lobby_events.h"
#include "api/util.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "ui/current_clock.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/ui_mask.h"

namespace {

// Lets `node` continue while game time is paused.
Node* Unscaled(const AbstractView& view, Node* node) {
  if (node) view.GetSystem<IUtilSystem>()->ChangeToUnscaled(*node);
  return node;
}

}  // namespace

// --- Steps that every panel runs ---

void AbstractView::BeforeInit() {
  canvasGroup = node->GetOrAdd<CanvasGroup>();
  node->GetOrAdd<PanelTransitions>();
  OnListenButton();
  OnListenEvent();
}

void AbstractView::BeforeOpen() {
  // a panel that opens again may still be in its closing animation: ends this animation
  if (std::exchange(closing_, false)) StandStill();
  BClosing = false;
  canvasGroup->listens = _canClick = true;
  ShowUIMask(node);
  Unscaled(*this, node);
  if (BContorlLobby) SendCommand<Publish<ControlLobbyEvent>>(false);
}

void AbstractView::BeforeShow() {
  if (closing_) return;
  const PanelTransitions::Way way = node->GetOrAdd<PanelTransitions>()->TakeWay();
  if (NeedOpenAnim) return ShowCanvas();
  if (way == PanelTransitions::Way::Grows) Animate(GrowIn(*node), [this] { StandWhole(*node); });
  if (way == PanelTransitions::Way::Fades) FadeIn(*node);
  if (way == PanelTransitions::Way::Darkens) FadeIn(*node->FindDeep("Shade"));
  if (way == PanelTransitions::Way::Rises) Animate(RiseIn(*node), [this] { StandWhole(*node); });
}

// If the panel has hidden the lobby, shows the lobby again. `Guarded` catches exceptions, so that the panel closes in
// any case.
void AbstractView::BeforeClose() {
  if (BContorlLobby) Guarded("showing the lobby", [this] { SendCommand<Publish<ControlLobbyEvent>>(true); });
  if (mResLoader) mResLoader->Recycle2Cache();
  // The panel still needs a loader, because events can reach the panel until the frame ends.
  mResLoader = ResLoader::Allocate(*this);
  closing_ = false;
  StandStill();
  Tweens::Kill(node);
}

bool AbstractView::Leaving() const {
  return UIPanel::Leaving() || (State() != PanelState::Hide && (closing_ || BClosing));
}

// --- Opening and closing ---

// Runs an animation of the panel. `end` is called at its end, also if the animation is stopped early.
void AbstractView::Animate(Tween* sequence, std::function<void()> end) {
  sequence->OnKill([this, end = std::move(end)] {
    if (!Destroyed()) end();
  });
  showSequence = sequence;
}

void AbstractView::StandStill() {
  if (const Ref<Tween> running = std::exchange(showSequence, nullptr)) running->Kill();
}

void AbstractView::ShowCanvas() {
  StandStill();
  node->scale = {0, 0, 0};
  canvasGroup->alpha = 0;
  Animate(Sequence(*node)
              ->Insert(0, GrowTo(*node, animScale.x, performTime / 2))
              // this curve makes the panel opaque early
              ->Insert(0, FadeTo(*canvasGroup, 1, performTime)->SetEase(Ease::OutQuart))
              ->Insert(performTime, GrowTo(*node, 1, performTime)),
          [this] { StandWhole(*node); });
}

void AbstractView::CloseSelf() {
  if (closing_) return;
  if (!NeedCloseAnim || !canvasGroup || !node->Active()) return UIPanel::CloseSelf();
  StandStill();
  closing_ = true;
  canvasGroup->listens = false;  // the panel takes no more presses
  Animate(Sequence(*node)
              ->Insert(0, GrowTo(*node, animScale.x, performTime / 2))
              ->Insert(performTime / 2, GrowTo(*node, 0, performTime))
              ->Insert(performTime / 2, FadeTo(*canvasGroup, 0, performTime)),
          [this] {
            if (std::exchange(closing_, false)) return UIPanel::CloseSelf();
            StandWhole(*node);
          });
}

void AbstractView::CloseSelf(const UICloseBack& closeBack) {
  if (closing_ || UIPanel::Leaving()) return;
  BClosing = true;
  if (closeBack) Guarded("callback of a closing panel", closeBack);
  CloseSelf();
}

void AbstractView::ClickCloseButton() {
  if (std::exchange(_canClick, false)) CloseButton();
}

void AbstractView::CloseUI(const Ref<Animator>& animator, int intState, UICloseBack callback) {
  if (std::exchange(BClosing, true)) return;
  if (animator) animator->SetInteger("IntState", intState);
  CloseUIMask();
  DelayRunEffectCallback(animator, std::move(callback)).Detach();
}

Task<> AbstractView::DelayRunEffectCallback(Ref<Animator> animator, UICloseBack callback) {
  return DelayRunEffectCallback(animator, {}, std::move(callback));
}

Task<> AbstractView::DelayRunEffectCallback(Ref<Animator> animator, std::string stateName, UICloseBack callback) {
  co_await FrameEnd();
  if (animator) {
    const float length = animator->StateLength();
    if (!stateName.empty() && !animator->InState(stateName)) co_await NextFrame();
    if (node->InRealTime())
      co_await RealSeconds(length);
    else
      co_await Seconds(length);
  }
  if (callback && !Destroyed() && !UIPanel::Leaving()) callback();
}

// --- The backdrop ---

void AbstractView::ShowUIMask(Node* parent) {
  if (!BShowMask) return;
  if (mMaskObject || !mResLoader) return LogInfo("AbstractView ShowUIMask error ");
  mMaskObject = mResLoader->Instantiate<UIMask>("UIMask", parent);
  if (!mMaskObject) return;
  Templates::Complete(*this);
  // hides the layout's own dark layer, which would be drawn over the backdrop
  if (Node* shade = node->Find("Shade")) shade->SetActive(false);
  mMaskObject->node->SetAsFirstSibling();
  mMaskObject->ShowStartAnim();
}

void AbstractView::CloseUIMask() {
  if (mMaskObject) mMaskObject->ShowEndAnim();
}

void AbstractView::AddUIMaskBtn() {
  if (mMaskObject) mMaskObject->node->GetOrAdd<Button>()->Click(*this, [this] { CloseSelf(); });
}

// --- Loading ---

Ref<Node> AbstractView::LoadPrefabSync(std::string_view assetName, Node* parent, std::string_view ownerBundleName) {
  if (assetName.empty()) return {};
  const Ref<Node> made = mResLoader ? mResLoader->Instantiate(assetName, parent, ownerBundleName) : nullptr;
  if (!made) {
    LogError("AbstractView LoadPrefab error " + std::string(assetName));
    return {};
  }
  made->scale = {1, 1, 1};
  return Unscaled(*this, made.Get());
}

Ref<Node> AbstractView::LoadPrefab(std::string_view assetName, Node* parent, std::function<void(Node*)> callback,
                                   std::function<void()> errCallback, std::string_view ownerBundleName) {
  if (assetName.empty()) return {};
  const Ref<Node> made = LoadPrefabSync(assetName, parent, ownerBundleName);
  if (!made) {
    if (errCallback) errCallback();
  } else if (callback) {
    DelayManager::WaitNextFrame([self = Ref(this), made, callback = std::move(callback)] {
      if (self && made) callback(made.Get());
    });
  }
  return made;
}

Ref<Node> AbstractView::InstantiateEx(const AssetRef<Template>& made, Node* parent) {
  return made ? Unscaled(*this, made->Instantiate(parent)) : nullptr;
}

AssetRef<Asset> AbstractView::LoadAssetSync(const ResSearchKeys& keys) {
  if (keys.AssetName.empty()) return {};
  LogInfo("AbstractView LoadSync start " + keys.OriginalAssetName);
  AssetRef<Asset> loaded = mResLoader ? mResLoader->LoadAssetSync(keys) : nullptr;
  if (!loaded) LogError("AbstractView LoadSync error " + keys.OriginalAssetName);
  return loaded;
}

void AbstractView::LoadAssetAsync(const ResSearchKeys& keys, Loaded loaded, std::function<void()> errCallback) {
  const std::string name = keys.OriginalAssetName;
  if (name.empty() || !mResLoader) return;
  LogInfo("AbstractView LoadAsync start " + name);
  const auto arrived = [name, bundle = keys.OwnerBundle, loaded = std::move(loaded),
                        errCallback = std::move(errCallback)](bool success, Res* res) {
    if (success && loaded(res->Asset<Asset>())) return LogInfo("AbstractView LoadAsync end " + name);
    LogError("AbstractView LoadAsync error " + name + (success ? "" : ",ownerBundleName: " + bundle));
    if (errCallback) errCallback();
  };
  mResLoader->Add2Load(keys, arrived);
  mResLoader->LoadAsync([name] { LogInfo("AbstractView LoadAsync 1111 " + name); });
}

void AbstractView::LoadSprite(std::string_view assetName, std::string_view ownerBundleName,
                              std::function<void(const AssetRef<Sprite>&)> callback,
                              std::function<void()> errCallback) {
  LoadAsync<Texture>(
      assetName, ownerBundleName,
      [callback = std::move(callback)](const AssetRef<Texture>& texture) {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = texture->name;
        sprite->size = texture->size;
        sprite->art = texture->art;
        if (callback) callback(sprite);
      },
      [name = std::string(assetName), errCallback = std::move(errCallback)] {
        LogError("AbstractView LoadSprite error " + name);
        if (errCallback) errCallback();
      });
}

void AbstractView::LoadSprite(std::string_view assetName, const Ref<Image>& image, std::string_view ownerBundleName,
                              std::function<void(const AssetRef<Sprite>&)> callback) {
  LoadSprite(assetName, ownerBundleName, [image, callback = std::move(callback)](const AssetRef<Sprite>& sprite) {
    if (image) {
      image->SetSprite(sprite);
      image->SetNativeSize();
    }
    if (callback) callback(sprite);
  });
}

// --- Timers ---

TimerId AbstractView::Every(double seconds, std::function<void()> call) {
  return ::Every(*this, seconds, std::move(call), CurrentClock());
}
TimerId AbstractView::After(double seconds, std::function<void()> call) {
  return ::After(*this, seconds, std::move(call), CurrentClock());
}
