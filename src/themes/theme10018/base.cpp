// The base game.

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10018/scarab_spins.h"
#include "ui/delay_manager.h"

namespace Theme10018 {

namespace {

class BaseSpins_10018 : public ScarabSpins<BaseSpins> {
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return SlotModel().MainGame->jpWin; }

  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    if (now.isReEnter) Theme().doors->ShowAtOnce();
    return BaseSpins::Result(now);
  }
  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    Theme().doors->Collect(View().Board()).Detach();
    Theme().doors->ShowLamps();
    co_await TellJackpot();
  }
  // Shows the paylines only briefly before the free games with tall wilds (trWildFG).
  float PaylineTime(StepContext) const override {
    const bool areOpen = SlotModel().HasFreeGame && OwnMessage<Slot2::TEgyptFreeGame>(SlotModel().FreeGame)->trWildFG;
    return SecondsOf(areOpen ? LineTimes{.won = 1, .none = 1, .large = 0} : lines);
  }
  // Animates scatters that have won free games.
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter && !SlotModel().HasBonusGame && Count(kScatter) >= 3)
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10018>(); }

}  // namespace Theme10018
