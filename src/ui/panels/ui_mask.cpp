#include "ui/panels/ui_mask.h"

#include "engine/time.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "ui/panels/abstract_view.h"

namespace {

AssetRef<ClipSet> Fades() {
  static const AssetRef<ClipSet> fades = [] {
    constexpr float kTime = 0.2f;
    const auto fade = [](std::string name, float from, float to) {
      return AnimationClip{
          .name = std::move(name),
          .length = kTime,
          .tracks = {{AnimationClip::What::Opacity, {{0, Vec3{from, 0, 0}}, {kTime, Vec3{to, 0, 0}}}, {}}}};
    };
    auto made = std::make_shared<ClipSet>();
    made->clips = {fade("IntState 1", 0, 1), fade("IntState 3", 1, 0)};
    return made;
  }();
  return fades;
}

}  // namespace

void UIMask::OnWake() {
  node->Fill();
  animator = node->GetOrAdd<Animator>();
  if (!animator->clips) animator->clips = Fades();
  if (mask.Present()) return;
  Image* const dark = AddImage(node, "mask", {});
  dark->node->Fill();
  dark->color = {0, 0, 0, 0.7f};
}

void UIMask::ShowStartAnim() {
  shownAt_ = Time::RealNow();
  animator->SetInteger("IntState", 1);
  // shows the first picture of the animation at once; otherwise the backdrop would be fully dark for one frame
  animator->OnAnimate();
}

// Makes the backdrop as large as the screen, also while the panel around it grows or shrinks.
void UIMask::OnLateFrame() {
  const Vec3& panel = node->Parent()->scale;
  if (panel.x > 0 && panel.y > 0) node->scale = {1 / panel.x, 1 / panel.y, 1};
  GiveWay();
}

// How much the backdrop darkens the screen: 0 not at all, 1 completely.
float UIMask::Darkness() const { return GroupsOver(*node).alpha * mask->color.a; }

// While the panel closes and another one opens, two backdrops would be too dark. So this one fades out as the other one
// fades in: together, they stay as dark as this one was.
void UIMask::GiveWay() {
  const float own = Darkness();
  float& share = mask->node->GetOrAdd<CanvasGroup>()->alpha;
  share = 1;
  const auto* const panel = node->GetAbove<AbstractView>();
  if (!panel || !panel->Leaving()) {
    stoodUntil_ = Time::RealNow(), stood_ = own;
    return;
  }
  for (const UIPanel* const each : UIKit::Table()) {
    const auto* const view = dynamic_cast<const AbstractView*>(each);
    if (!view || !view->Mask() || view->Leaving() || view->Mask()->shownAt_ < stoodUntil_) continue;
    const float next = view->Mask()->Darkness();
    share = next < stood_ ? std::min(share, (stood_ - next) / (own * (1 - next))) : 0;
  }
}

void UIMask::ControlOpactiy(float opacity) {
  animator->SetEnabled(false);
  node->GetOrAdd<CanvasGroup>()->alpha = 1;
  mask->SetAlpha(opacity);
}

void UIMask::DOFade(float end, float time) {
  animator->SetEnabled(false);
  FadeTo(*node, end, time);
}
