// "Please wait": stands there while an answer is due.

#include "ui/panels/abstract_view.h"
#include "ui/panels/panel_classes.h"

class UILoading : public AbstractView {
  Element<Node> Ring{*this, "Ring"};
  CanvasGroup* group_ = nullptr;

  void OnInit() override {
    constexpr float kTurn = 1.2F;
    NeedStopSpin = false;
    group_ = node->GetOrAdd<CanvasGroup>();
    group_->alpha = 0;
    RotateTo(*Ring, {0, 0, -360}, kTurn)->SetEase(Ease::Linear)->SetLoops(-1)->SetRealTime();
  }
  // He can press nothing at once, but sees it only when the answer takes its time: otherwise it would flash.
  void OnShow() override {
    constexpr float kQuick = 0.3F, kFades = 0.2F;
    Tweens::Kill(group_);
    FadeTo(*group_, 1, kFades)->SetDelay(group_->alpha > 0 ? 0 : kQuick)->SetRealTime();
  }
  void OnHide() override { group_->alpha = 0; }
};
template const PanelClass& PanelOf<UILoading>();
