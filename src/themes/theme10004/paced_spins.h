#pragma once

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "ui/delay_manager.h"

namespace Theme10004 {

// Free games that take the pauses around their wins from the configuration.
class PacedSpins : public FreeSpins {
 protected:
  Task<> ShowWin(StepContext now) override {
    if (!now.isReEnter) {
      co_await DelayManager::WaitTimeAsync(Pause("FG_winbig_show"));
      if (SpinWin::Of(E_FEATURE_GAME::FeatureFreeGame).HasDisplay())
        co_await DelayManager::WaitTimeAsync(Pause("MG_win_linetobigwin"));
    }
    co_await FreeSpins::ShowWin(now);
  }
  float PaylineTime(StepContext) const override {
    return SlotModel().FreeGame->triggerFreeSpins > 0 ? 0 : FreeLinesTime(View().Board());
  }
};

}  // namespace Theme10004
