// The rules of bingo cards, and the guides that explain a player's first card.

#include "features/bingo/bingo_events.h"
#include "features/bingo/bingo_panels.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/guide_mask.h"
#include "ui/widgets/ui_common_rule.h"

class UIRazovoInfoPop : public UICommonRule {
 public:
  UIRazovoInfoPop() { NeedStopSpin = false; }
};
template const PanelClass& PanelOf<UIRazovoInfoPop>();

// Shows two tips, then a finger on the spin button. Each tip stays for 8 seconds, or until the player presses.
class UIRazovoSpinGuide : public SystemView {
  static constexpr float kTipTime = 8;  // seconds for which a tip stays
  Element<Button> backdrop{*this, "btn_bg"};
  Element<Node> finger{*this, "finger"}, tip{*this, "tip"};
  Element<Text> tipTxt{*this, "tipTxt"};
  Element<Image> time{*this, "time"};
  int step_ = 0;
  Ref<Tween> clock_;

 public:
  UIRazovoSpinGuide() { NeedStopSpin = false; }

 private:
  void OnListenButton() override {
    backdrop->Click([this] { ShowNextStep(); });
  }
  void OnListenEvent() override {
    Listen<RspRazovoSpinEvent>([this](const RspRazovoSpinEvent&) { CloseSelf(); });
    Listen<RazovoSKipEvent>([this](const RazovoSKipEvent&) { CloseSelf(); });
  }
  void OnInit() override {
    finger->SetActive(false);
    for (const auto& part : {&tip, &finger}) (*part)->GetOrAdd<CanvasGroup>()->blocksRays = false;
    tipTxt->SetText("welcome to play\nSLOT+BINGO");
    Wait();
  }
  void Wait() {
    if (clock_) clock_->Kill();
    time->SetFill(1);
    clock_ = FillTo(*time, 0, kTipTime)->SetEase(Ease::Linear)->OnComplete([this] { ShowNextStep(); });
  }
  void ShowNextStep() {
    constexpr float kTapTime = 0.4F;
    if (step_++ == 0) {
      tipTxt->SetText("Spin the slot to match\nnumbers in the\ncolumn above.");
      return Wait();
    }
    if (clock_) clock_->Kill();
    tip->SetActive(false);
    backdrop->Show(false);
    finger->SetActive(true);
    ScaleTo(*finger, 0.8F, kTapTime)->SetLoops(-1, Loop::Yoyo);
  }
};
template const PanelClass& PanelOf<UIRazovoSpinGuide>();

// Asks the player to choose a cell for a wild. Everything but the card is dark.
class UIRazovoWildGuide : public SystemView {
  Element<Node> mask{*this, "GuideMask"}, normal{*this, "normal"}, special{*this, "special"};

 public:
  UIRazovoWildGuide() { NeedStopSpin = false; }

 private:
  void OnInit() override {
    const bool isSpecial = Data<UIRazovoWildGuideData>()->isSpecial;
    normal->SetActive(!isSpecial);
    special->SetActive(isSpecial);
  }
  void OnOpen() override {
    After(0, [this] {
      const Ref<UIPanel> card = LayerManager::FindPanel("UIRazovo");
      Node* const numbers = card ? card->node->FindDeep("Numbers") : nullptr;
      if (!numbers) return CloseSelf();
      mask->GetOrAdd<GuideMask>()->CreateRectangleMask(numbers, 0);
    });
  }
  void OnListenEvent() override {
    Listen<RazovoNormalWildEvent>([this](const RazovoNormalWildEvent&) { CloseSelf(); });
    Listen<RazovoSpecialWildEvent>([this](const RazovoSpecialWildEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIRazovoWildGuide>();
