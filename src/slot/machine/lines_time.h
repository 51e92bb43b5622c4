#pragma once
// How long winning paylines are shown before the next step.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "ui/delay_manager.h"

// Returns for how many seconds the winning paylines are shown. For more than `most` paylines, returns the time for
// `most` paylines.
inline float LinesTime(const SlotGame& board, int most = 1) {
  constexpr const char* kKeys[] = {"FG_win_lin0", "FG_win_lin1", "FG_win_lin2"};
  return (*AbstractSlotLocalCfg::instance)[kKeys[std::min(board.GetWinLineCount(), most)]];
}
// Like LinesTime, but 0 after a celebrated win.
inline float SmallWinLinesTime(const MachineView& view, int most) {
  return SpinWin::Of(view.State()).HasDisplay() ? 0 : LinesTime(view.Board(), most);
}

// Returns for how many seconds the last free spin's paylines are shown, before the free games end.
inline float LastLinesTime(const SlotGame& board) {
  return (*AbstractSlotLocalCfg::instance)[board.GetWinLineCount() > 0 ? "FG_endlin1_show" : "FG_endlin0_show"];
}
inline Task<> RestAfterLastSpin(const SlotGame& board) { co_await DelayManager::WaitTimeAsync(LastLinesTime(board)); }

// Returns for how many seconds a free spin's paylines are shown.
inline float FreeLinesTime(const SlotGame& board) {
  if (GameApp::Interface().GetModel<ISlotGameModel>()->FreeGame->freeSpins < 1) return LastLinesTime(board);
  const bool hasDisplay = SpinWin::Of(E_FEATURE_GAME::FeatureFreeGame).HasDisplay();
  return hasDisplay ? (*AbstractSlotLocalCfg::instance)["FG_winbig_show"] : LinesTime(board);
}
