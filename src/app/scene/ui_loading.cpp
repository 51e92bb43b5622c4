// "Please wait", which is shown until the server has replied.

#include "ui/panels/abstract_view.h"
#include "ui/panels/panel_classes.h"

class UILoading : public AbstractView {
  Element<Node> Ring{*this, "Ring"};
  CanvasGroup* group_ = nullptr;

  void OnInit() override {
    constexpr float kTurnTime = 1.2F;
    NeedStopSpin = false;
    group_ = node->GetOrAdd<CanvasGroup>();
    group_->alpha = 0;
    RotateTo(*Ring, {0, 0, -360}, kTurnTime)->SetEase(Ease::Linear)->SetLoops(-1)->SetRealTime();
  }
  // Blocks all presses at once. The text appears only if the reply takes longer than 0.3 seconds.
  void OnShow() override {
    constexpr float kDelay = 0.3F, kFadeTime = 0.2F;
    Tweens::Kill(group_);
    FadeTo(*group_, 1, kFadeTime)->SetDelay(group_->alpha > 0 ? 0 : kDelay)->SetRealTime();
  }
  void OnHide() override { group_->alpha = 0; }
};
template const PanelClass& PanelOf<UILoading>();
