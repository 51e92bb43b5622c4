#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"

// A win's display, and before a large one the machine's own effect.
inline Task<> Celebrate(MachineView& view, SpinWin win, Display when = Display::AtOnce) {
  if (win.IsBig()) co_await view.BigWinEffect();
  co_await ShowDisplay(win, when);
}
