// The base game. Its coins fill the map's meter. With a key on the first reel, a jackpot symbol on the last one wins.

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
  BaseSpins_10001() { previewDelay = 0; }

 private:
  bool promisedCoins_ = false;

  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = MarksOf(reels, Pause("MG_ting_scatter"));
    promisedCoins_ = std::ranges::count(marks.light, int(kCoins)) > 0;
    return marks;
  }
  std::string LandingSound(int promise) override {
    return promise == kCoins ? "th10001_coinsmart_stop" : "th10001_jpsymbolsmart_stop";
  }
  std::string LateSound(int promise) override {
    return promise == kCoins ? "th10001_anticipation" : "th10001_symbol_jackpot";
  }
  void ReelLands(int reel, bool isHurried) override {
    BaseSpins::ReelLands(reel, isHurried);
    if (reel == SPIN_COL - 1 && !isHurried && promisedCoins_ && !Slot().HasBonusGame && !Slot().HasFreeGame)
      SlotSound::Instance().PlaySound("th10001_Keep going");
  }
  std::int64_t PaidLater(Moment) override { return Jackpot() ? *Jackpot()->jpWin : 0; }
  msg::Sub<Slot2::TJpWin> Jackpot() const {
    const auto& game = Slot().MainGame;
    return game && !game->jpWin.empty() ? game->jpWin.front() : msg::Sub<Slot2::TJpWin>();
  }
  Task<> ShowWin(Moment now) override {
    const bool isNice = SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).size == UIBigWinType::NICE;
    if (isNice && !now.isReEnter && !GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
      co_await DelayManager::WaitTimeAsync(Pause("MG_win_linetobigwin"));
    co_await BaseSpins::ShowWin(now);
  }
  // Goes on without a pause, as the next steps have their own. A win without a celebration joins the total once the
  // coins are flying to the meter.
  Task<> SpinEnd(Moment now) override {
    if (SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay()) co_await ShowWin(now);
    if (!now.isReEnter && Jackpot()) co_await PayJackpot(View().Board(), Jackpot());
    View().ShowLines();
    if (!now.isReEnter) co_await static_cast<UITheme_10001&>(View()).meter->Collect();
    if (now.isReEnter)
      TurnTotal::JoinRest();
    else
      TurnTotal::JoinSmallWin(TurnTotal::Outstanding(), rolls);
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
    View().GoOn(now.isReEnter);
  }
};

MachineState* AddBaseSpins(Node& view) { return view.Add<BaseSpins_10001>(); }

}  // namespace Theme10001
