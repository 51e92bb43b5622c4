#pragma once

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "ui/delay_manager.h"

namespace Theme10004 {

// The wheel's free games and the castles' tell of their wins with the same pauses, which the configuration names.
class PacedSpins : public FreeSpins {
 protected:
  Task<> ShowWin(Moment now) override {
    if (!now.isReEnter) {
      co_await DelayManager::WaitTimeAsync(Pause("FG_winbig_show"));
      if (IsLarge()) co_await DelayManager::WaitTimeAsync(Pause("MG_win_linetobigwin"));
    }
    co_await FreeSpins::ShowWin(now);
  }
  LinesSeen LinesFor(Moment) const override {
    const auto& free = Slot().FreeGame;
    if (free->freeSpins < 1) return {.won = Pause("FG_endlin1_show"), .none = Pause("FG_endlin0_show")};
    if (free->triggerFreeSpins > 0) return {.won = 0, .none = 0};
    if (const float large = Pause("FG_winbig_show"); IsLarge()) return {.won = large, .none = large};
    return {.won = Pause("FG_win_lin1"), .none = Pause("FG_win_lin0")};
  }

 private:
  static bool IsLarge() { return SpinWin::Of(E_FEATURE_GAME::FeatureFreeGame).HasDisplay(); }
};

}  // namespace Theme10004
