// "Please wait": stands there while an answer is due.

#include "ui/panels/abstract_view.h"
#include "ui/panels/panel_classes.h"

class UILoading : public AbstractView {
  Element<Node> Ring{*this, "Ring"};

  void OnInit() override {
    constexpr float kTurn = 1.2F;
    NeedStopSpin = false;
    RotateTo(*Ring, {0, 0, -360}, kTurn)->SetEase(Ease::Linear)->SetLoops(-1)->SetRealTime();
  }
};
template const PanelClass& PanelOf<UILoading>();
