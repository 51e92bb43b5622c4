#include "api/guide.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/guide/guide_panels.h"
#include "slot/events/board.h"
#include "slot/events/wins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

// Shows a new player where to change the bet. Closes with the next spin or change of bet.
class UIGuideChangeBet : public SystemView {
 public:
  UIGuideChangeBet() { NeedStopSpin = false; }

 private:
  Element<Node> Hole{*this, "Hole"}, nFinger{*this, "nFinger"};

  void OnListenEvent() override {
    Listen<SpinStartEvent>([this](const SpinStartEvent&) { CloseSelf(); });
    Listen<BetChangeEvent>([this](const BetChangeEvent&) {
      // Ignores the machine's first bet, which is set in the frame in which this panel opens.
      if (openedIn_ != Time::Frame()) CloseSelf();
    });
  }
  void OnOpen() override {
    canvasGroup->blocksRays = false;  // all controls can still be used
    node->GetOrAdd<GuideMask>()->CreateRectangleMask(Hole.Get(), 0);
    openedIn_ = Time::Frame();
    TapWith(*nFinger);
    PlaySpeech("Newer_bet");
  }
  decltype(Time::Frame()) openedIn_ = 0;
};
template const PanelClass& PanelOf<UIGuideChangeBet>();

void OpenGuideChangeBet() { UIKit::OpenPanel<UIGuideChangeBet>(UILevel::PopUI); }

namespace {

struct UIGuideAddBetData : UIPanelData {
  GuideAddBet type{};
};

struct Hint {
  GuideAddBet type;
  const char* text;
  int font;
  float left;
  bool hasFinger;
  double shown;  // seconds for which the hint is shown
};
constexpr Hint kHints[] = {{GuideAddBet::Raise, "Raise your bet to win\nmore rewards!", 28, 30, true, 5},
                           {GuideAddBet::NewMaxBet, "New bet\nunlocked", 38, 90, false, 3}};

}  // namespace

// A hint beside the bet. It closes by itself.
class UIGuideAddBet : public AbstractView {
  Element<Text> lTip{*this, "lTip"};
  Element<Node> nYinDao{*this, "nYinDao"}, nFinger{*this, "nFinger"};
  TimerId ending_;

  void OnInit() override {
    canvasGroup->blocksRays = false;
    TapWith(*nFinger);
  }
  void OnShow() override {
    constexpr float kHeight = -680;
    const Hint& hint = *std::ranges::find(kHints, Data<UIGuideAddBetData>()->type, &Hint::type);
    nFinger->Show(hint.hasFinger);
    nYinDao->SetLocalPosition({hint.left, kHeight, 0});
    lTip->SetText(hint.text);
    lTip->SetSize(hint.font);
    Cancel(ending_);
    ending_ = After(hint.shown, [this] { CloseSelf(); });
  }
};

bool OpenGuideAddBet(GuideAddBet hint) {
  return Guarded("hint at the bet",
                 [hint] { UIKit::OpenPanel<UIGuideAddBet>(UILevel::PopUI, UIGuideAddBetData{.type = hint}); });
}
