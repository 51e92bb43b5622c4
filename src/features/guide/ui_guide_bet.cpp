#include "api/bets.h"
#include "api/guide.h"
#include "api/slot.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/guide/guide_panels.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/board.h"
#include "slot/events/wins.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

// Where a new player changes his bet. It goes with the next thing that he does.
class UIGuideChangeBet : public SystemView {
 public:
  UIGuideChangeBet() { NeedStopSpin = false; }

 private:
  Element<Node> Hole{*this, "Hole"}, nFinger{*this, "nFinger"};

  void OnListenEvent() override {
    Listen<SpinStartEvent>([this](const SpinStartEvent&) { CloseSelf(); });
    Listen<BetChangeEvent>([this](const BetChangeEvent&) {
      if (openedIn_ != Time::Frame()) CloseSelf();  // the bet that a machine begins with is not the player's
    });
  }
  void OnOpen() override {
    canvasGroup->blocksRays = false;  // he may as well go on as before
    node->GetOrAdd<GuideMask>()->CreateRectangleMask(Hole.Get(), 0);
    openedIn_ = Time::Frame();
    TapWith(*nFinger);
    Say("Newer_bet");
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
  double shown;  // seconds
};
constexpr Hint kHints[] = {{GuideAddBet::Raise, "Raise your bet to win\nmore rewards!", 28, 30, true, 5},
                           {GuideAddBet::NewMaxBet, "New bet\nunlocked", 38, 90, false, 3}};

// What the next bet brings, if that is one of this machine's jackpots.
bool NextBetOpensJackpot() {
  const auto& bets = GameApp::Interface().GetSystem<IBetSystem>()->BetList();
  const std::int64_t bet = GameApp::Interface().GetSystem<IBetSystem>()->GetCurBet();
  const auto next = std::ranges::upper_bound(bets, bet);
  return next != bets.end() && std::ranges::any_of(GameApp::Interface().GetModel<ISlotGameModel>()->UnLockJPList,
                                                   [&](std::int64_t from) { return bet < from && from <= *next; });
}

}  // namespace

// A hint beside the bet that goes by itself.
class UIGuideAddBet : public AbstractView {
  Element<Text> lTip{*this, "lTip"};
  Element<Node> nYinDao{*this, "nYinDao"}, nFinger{*this, "nFinger"};
  TimerId ending_;
  bool isAwaited_ = false;

  void OnInit() override {
    canvasGroup->blocksRays = false;
    TapWith(*nFinger);
  }
  void OnListenEvent() override {
    Listen<BetChangeEvent>([this](const BetChangeEvent&) {
      if (Data<UIGuideAddBetData>()->type == GuideAddBet::Raise) CloseSelf();  // he has followed it
    });
    Listen<SpinStartEvent>([this](const SpinStartEvent&) {
      if (isAwaited_) CloseSelf();
    });
  }
  void OnShow() override {
    constexpr float kHeight = -680;
    const Hint& hint = *std::ranges::find(kHints, Data<UIGuideAddBetData>()->type, &Hint::type);
    nFinger->Show(hint.hasFinger);
    nYinDao->SetLocalPosition({hint.left, kHeight, 0});
    const bool isJackpot = hint.type == GuideAddBet::Raise && NextBetOpensJackpot();
    lTip->SetText(isJackpot ? "Raise your bet to unlock\nanother jackpot!" : hint.text);
    lTip->SetSize(hint.font);
    StartRoutine(StayFor(hint.shown));
  }

  // Nothing draws the eye away from the win while that is counted.
  Task<> StayFor(double seconds) {
    constexpr float kAfterCount = 1.5F, kFadesIn = 0.2F;
    Cancel(ending_);
    canvasGroup->alpha = 0;
    isAwaited_ = true;
    co_await Until([] {
      const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
      return !bar || bar->ShownWin() == GameApp::Interface().GetModel<ISlotGameModel>()->GetTotalWin();
    });
    co_await Seconds(kAfterCount);
    isAwaited_ = false;
    FadeTo(*canvasGroup, 1, kFadesIn);
    ending_ = After(seconds, [this] { CloseSelf(); });
  }
};

bool OpenGuideAddBet(GuideAddBet hint) {
  return Guarded("hint at the bet",
                 [hint] { UIKit::OpenPanel<UIGuideAddBet>(UILevel::PopUI, UIGuideAddBetData{.type = hint}); });
}
