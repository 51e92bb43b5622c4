#include "ui/panels/panel_transitions.h"

#include "api/pop_scene.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/ui_panel.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/snapshot.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/pop_scene_manager.h"

namespace {

constexpr float kStartOpacity = 0.02F;  // opacity at the beginning; at 0, the panel would not take presses yet

bool FillsParent(const Node& node) {
  return node.anchorMin == Vec2{0, 0} && node.anchorMax == Vec2{1, 1} && node.sizeDelta.x > -1 && node.sizeDelta.y > -1;
}

// True for a dark or invisible layer that covers the whole parent.
bool IsShade(const Node& node) {
  if (!FillsParent(node)) return false;
  if (const auto* const image = node.Get<Image>()) return !image->sprite || image->color.a < 0.99F;
  return node.ChildCount() == 1 && IsShade(*node.Child(0));
}
bool IsBackdrop(const Node& node) { return FillsParent(node) && node.Get<Image>() && !IsShade(node); }
bool MovesByItself(const Node& node) {
  const auto* const animator = node.Get<Animator>();
  return animator && animator->clips;
}

bool Shows(const Node& panel, bool (*isWanted)(const Node&)) {
  return std::ranges::any_of(panel.Children(),
                             [=](const Node* child) { return child->ActiveSelf() && isWanted(*child); });
}

// Chooses how a panel opens. If its parts have their own animations, only the dark layer behind them fades in.
PanelTransitions::Way WayOf(const Node& panel) {
  using enum PanelTransitions::Way;
  // A guide points at elements behind its panel, so the panel must not move.
  if (panel.FindDeep("GuideMask") || panel.FindDeep("Hole")) return Fades;
  if (Shows(panel, IsBackdrop)) return Rises;
  if (!Shows(panel, MovesByItself) && Shows(panel, IsShade)) return Grows;
  const Node* const shade = panel.FindDeep("Shade");
  return shade && shade->Active() ? Darkens : None;
}

// True for panels that open and close. False for the bars and for a machine's own panels, which are always open.
bool ComesAndGoes(const UIPanel& panel) {
  return panel.Info() && panel.Info()->Level > UILevel::Common && !IsPermanentPanel(panel);
}

// Makes a picture of `shown`, and fades it out. Returns none if `shown` is invisible.
Node* FadeAway(const Node& shown, float seconds, Ease ease = Ease::OutQuad) {
  const auto* const group = shown.Get<CanvasGroup>();
  if (shown.scale.x == 0 || (group && group->alpha < 0.01F)) return nullptr;
  Node& picture = SnapshotOf(shown);
  picture.SetRealTime();  // table-wide games stop the game's time, maybe right after a panel has closed
  FadeTo(picture, 0, seconds)->SetEase(ease)->OnKill([left = Ref(&picture)] {
    if (left) left->DestroyLater();
  });
  return &picture;
}

// True if another pop-up is likely to open as soon as `panel` has closed: the next one of its series, or in the queue.
bool IsFollowed(const Node& panel) {
  const auto* const popUp = panel.Get<PopBackView>();
  const PopScene series = popUp ? popUp->popScene : PopScene::None;
  return (series != PopScene::None && !PopSceneManager::Instance().CheckPopSceneFinish(series)) ||
         QueuedPopUp::IsNextReady();
}

void LeavePicture(const Node& panel, float pageLeaves) {
  constexpr float kDialogFadeTime = 0.25F, kSmallScale = 0.7F;
  // The next step of a guide, or the next pop-up, fades in meanwhile. With these times, the screen stays about as
  // dark as it was.
  constexpr float kGuideFadeTime = 0.35F, kPopUpFadeTime = 0.22F;
  const PanelTransitions::Way way = WayOf(panel);
  if (way == PanelTransitions::Way::Fades) return void(FadeAway(panel, kGuideFadeTime));
  if (way != PanelTransitions::Way::Rises && IsFollowed(panel))
    return void(FadeAway(panel, kPopUpFadeTime, Ease::InQuad));
  if (way != PanelTransitions::Way::Grows) return void(FadeAway(panel, pageLeaves));
  if (Node* const picture = FadeAway(panel, kDialogFadeTime))
    GrowTo(*picture, kSmallScale, kDialogFadeTime)->SetEase(Ease::InQuad);
}

}  // namespace

void SetGrown(Node& panel, float scale) {
  panel.scale = {scale, scale, 1};
  if (scale == 0) return;
  for (Node* const child : panel.Children())
    if (IsShade(*child)) child->scale = {1 / scale, 1 / scale, 1};
}

Tween* GrowTo(Node& panel, float scale, float seconds) {
  return TweenTo([&panel] { return panel.scale.x; }, [&panel](float now) { SetGrown(panel, now); }, scale, seconds)
      ->SetTarget(panel);
}

Tween* GrowIn(Node& panel) {
  constexpr float kOpenTime = 0.3F, kSmallScale = 0.3F, kLargeScale = 1.04F;
  const auto grow = [&panel](float time) {
    const float comes = Eased(Ease::OutQuad, std::min(time * 2, 1.F)),
                rests = Eased(Ease::OutQuad, std::max(time - 1, 0.F));
    SetGrown(panel, kSmallScale + comes * (kLargeScale - kSmallScale) - rests * (kLargeScale - 1));
  };
  panel.GetOrAdd<CanvasGroup>()->alpha = kStartOpacity;
  return Sequence(panel)
      ->Append(TweenTo([] { return 0.F; }, grow, 2, 2 * kOpenTime)->SetEase(Ease::Linear)->SetTarget(panel))
      ->Insert(0, FadeTo(panel, 1, kOpenTime)->SetEase(Ease::OutQuart));
}

Tween* RiseIn(Node& panel) {
  constexpr float kOpenTime = 0.2F, kStartDistance = 60;
  CanvasGroup& group = *panel.GetOrAdd<CanvasGroup>();
  group.alpha = kStartOpacity;
  Tween* const rise =
      TweenTo([] { return -kStartDistance; }, [&panel](float at) { panel.sway.shift.y = at; }, 0, kOpenTime);
  return Sequence(panel)
      ->Append(FadeTo(group, 1, kOpenTime)->SetEase(Ease::OutCubic))
      ->Join(rise->SetTarget(panel)->SetEase(Ease::OutCubic));
}

void StandWhole(Node& panel) {
  SetGrown(panel, 1);
  panel.sway = {};
  panel.GetOrAdd<CanvasGroup>()->alpha = 1;
}

// Fades in. If a change of scenes stops the tween, OnKill makes the part fully visible.
static void Brighten(Node& part, float from, float seconds) {
  auto* const group = part.GetOrAdd<CanvasGroup>();
  group->alpha = from;
  FadeTo(*group, 1, seconds)->OnKill([seen = Ref(group)] {
    if (seen) seen->alpha = 1;
  });
}

void FadeIn(Node& part, float seconds) {
  part.SetActive(true);
  Brighten(part, kStartOpacity, seconds);
}

void FadeOut(Node& part, float seconds) {
  FadeOver(part, seconds);
  part.SetActive(false);
}

void ShowSoftly(Node& part, bool shown) {
  if (part.ActiveSelf() != shown) shown ? FadeIn(part) : FadeOut(part);
}

void FadeOver(Node& part, float seconds) {
  if (part.Active()) FadeAway(part, seconds);
}

void ShowFor(Node& tip, float seconds) {
  Tweens::Kill(&tip);
  if (!tip.ActiveSelf()) FadeIn(tip);
  Delayed(seconds, [&tip] { FadeOut(tip); })->SetTarget(tip);
}

void Unfold(Node& list) {
  constexpr float kOpenTime = 0.15F, kAnswers = 0.3F;
  constexpr Vec3 kFolded{0.8F, 0.3F, 1};
  list.SetActive(true);
  list.scale = kFolded;
  Brighten(list, kAnswers, kOpenTime);
  ScaleTo(list, 1, kOpenTime)->SetEase(Ease::OutBack)->OnKill([shown = Ref(&list)] {
    if (shown) shown->scale = {1, 1, 1};
  });
}

PanelTransitions::Way PanelTransitions::TakeWay() {
  const auto* const panel = node->Get<UIPanel>();
  const bool isNew = std::exchange(appears_, false) && panel && ComesAndGoes(*panel);
  return isNew && node->GetOrAdd<CanvasGroup>()->alpha == 1 ? opens.value_or(WayOf(*node)) : Way::None;
}

void PanelTransitions::OnDisable() {
  const auto* const panel = node->Get<UIPanel>();
  if (panel && panel->State() == PanelState::Hide && ComesAndGoes(*panel)) LeavePicture(*node, pageLeaves);
}
