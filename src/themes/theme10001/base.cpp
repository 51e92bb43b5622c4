// The base game. Coins fill the map's meter. A key on the first reel and a jackpot symbol on the last reel win a
// jackpot.

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10001 {

class BaseSpins_10001 : public BaseSpins {
 public:
  BaseSpins_10001() { previewDelay = 0, anticipationVolume = kAnticipationVolume; }

 private:
  bool promisedCoins_ = false;

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = MarksOf(reels, Pause("MG_ting_scatter"));
    promisedCoins_ = std::ranges::count(plan.light, int(kCoins)) > 0;
    return plan;
  }
  std::string LandingSound(int rule) override {
    return rule == kCoins ? "th10001_coinsmart_stop" : "th10001_jpsymbolsmart_stop";
  }
  std::string AnticipationSound(int rule) override {
    return rule == kCoins ? "th10001_anticipation" : "th10001_symbol_jackpot";
  }
  void ReelLands(int reel, bool isQuickStop) override {
    BaseSpins::ReelLands(reel, isQuickStop);
    if (reel == SPIN_COL - 1 && !isQuickStop && promisedCoins_ && !SlotModel().HasBonusGame && !SlotModel().HasFreeGame)
      SlotSound::Instance().PlaySound("th10001_Keep going");
  }
  std::int64_t PaidLater(StepContext) override { return Jackpot() ? *Jackpot()->jpWin : 0; }
  msg::Sub<Slot2::TJpWin> Jackpot() const {
    const auto& game = SlotModel().MainGame;
    return game && !game->jpWin.empty() ? game->jpWin.front() : msg::Sub<Slot2::TJpWin>();
  }
  Task<> ShowWin(StepContext now) override {
    const bool isNice = SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).size == UIBigWinType::NICE;
    if (isNice && !now.isReEnter && !GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
      co_await DelayManager::WaitTimeAsync(Pause("MG_win_linetobigwin"));
    co_await BaseSpins::ShowWin(now);
  }
  // Doesn't pause at the end, because each of the next steps begins with a pause.
  Task<> SpinEnd(StepContext now) override {
    if (SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay()) {
      if (!GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) View().ShowLines();
      co_await ShowWin(now);
    }
    if (!now.isReEnter && Jackpot()) co_await PayJackpot(View().Board(), Jackpot());
    View().ShowLines();
    if (!now.isReEnter) co_await static_cast<UITheme_10001&>(View()).meter->Collect();
    if (now.isReEnter)
      TurnTotal::AddRemaining();
    else
      TurnTotal::JoinSmallWin(TurnTotal::Outstanding(), rolls);
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
    View().ContinueTurn(now.isReEnter);
  }
};

MachineState* AddBaseSpins(Node& view) { return view.Add<BaseSpins_10001>(); }

}  // namespace Theme10001
