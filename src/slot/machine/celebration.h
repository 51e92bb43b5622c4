#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"

// What a feature has won amid free games is shown before they go on, a large win with the machine's own effect.
inline Task<> Celebrate(MachineView& view, SpinWin win) {
  if (win.IsBig()) co_await view.BigWinEffect();
  co_await ShowDisplay(win, Display::AtOnce);
}
