#pragma once

#include "slot/board/slot_game.h"
#include "slot/config/local_cfg.h"
#include "ui/delay_manager.h"

// After the last free spin the machine rests once more, longer with winning lines: its configuration says how long.
inline Task<> RestAfterLastSpin(const SlotGame& board) {
  const char* const key = board.GetWinLineCount() > 0 ? "FG_endlin1_show" : "FG_endlin0_show";
  co_await DelayManager::WaitTimeAsync((*AbstractSlotLocalCfg::instance)[key]);
}
