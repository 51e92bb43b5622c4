#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "ui/delay_manager.h"

// True if the last spin has won a bonus, and this bonus is over.
inline bool IsBonusOver() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return slot->HasBonusGameInSpin && !slot->HasBonusGame;
}

inline Task<> Celebrate(MachineView& view, SpinWin win, Display when, float niceWinDelay) {
  if (win.IsBig())
    co_await view.BigWinEffect();
  else if (win.HasDisplay() && niceWinDelay > 0)
    co_await DelayManager::WaitTimeAsync(niceWinDelay);
  co_await ShowDisplay(win, when);
}
inline Task<> Celebrate(MachineView& view, SpinWin win, Display when = Display::AtOnce) {
  return Celebrate(view, win, when, view.niceWinDelay);
}
