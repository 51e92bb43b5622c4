#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/views/ui_big_win.h"

// A win's display, and before a large one the machine's own effect; but a dialog that has told of it was one already.
inline Task<> Celebrate(MachineView& view, SpinWin win, Display when = Display::AtOnce) {
  if (win.IsBig() && !IsToldOf(win.coins)) co_await view.BigWinEffect();
  co_await ShowDisplay(win, when);
  TellOfWin(0);
}
