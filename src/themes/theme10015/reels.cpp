// The base game. The small boards spin with its reels.

#include "api/bets.h"
#include "engine/frame.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10015/ui_theme.h"

namespace Theme10015 {

namespace {

class BaseSpins_10015 : public BaseSpins {
 public:
  BaseSpins_10015() { stopPlaysOneSound = true; }

 private:
  UITheme_10015& Theme() const { return static_cast<UITheme_10015&>(View()); }

  void SpinStart() override {
    BaseSpins::SpinStart();
    heard_ = 0;
    Theme().SpinSmallBoards();
  }
  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    // Must come before BaseSpins::Result, which can show other symbols on the small boards.
    Theme().LandSmallBoards(now.isReEnter);
    co_await BaseSpins::Result(now);
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule cannons[] = {{.counts = [](int symbol) { return CannonOf(symbol) >= 0; }, .reels = 0}};
    return Anticipate(reels, cannons);
  }
  std::string LandingSound(int) override { return "th10015_scatter" + std::to_string(++heard_); }

  Task<> BeforeWin(StepContext now) override {
    constexpr float kRingTime = 0.75F;
    if (now.isReEnter) co_return;
    const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
    co_await Theme().frames->Collect(View().Board(), Theme().ShotsAt(bet));
    if (SlotModel().HasBonusGame) ::After(*this, kRingTime, [] { SlotSound::Instance().PlayCommonBell(); });
  }
  // Animates the symbols that have won the respins.
  Task<> ShowFeature(StepContext now) override {
    constexpr float kShowTime = 2;
    if (now.isReEnter) co_return;
    ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }
  int heard_ = 0;  // number of reels with cannons that have landed in this spin
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10015>(); }

}  // namespace Theme10015
