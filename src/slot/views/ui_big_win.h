#pragma once
// A win of at least twice the bet, counted up over the whole screen. From BIG on, all sizes up to its own follow each
// other.

#include <cstdint>
#include <functional>

#include "api/slot_kinds.h"
#include "framework/ui_panel.h"
#include "slot/config/big_win_style.h"

struct UIBigWinExtraMsg {
  std::int64_t totalWin = 0;  // the count ends on it
  std::int64_t baseBet = 0;
  std::int64_t starWin = 0;  // and begins with this
};
struct UIBigWinData : UIPanelData {
  UIBigWinType type{};
  UIBigWinExtraMsg extraMsg;
  std::function<void()> closeBack;
  bool BCheckIsFinish = false;
  std::optional<BigWinStyle> style;  // none: as all machines do
};

void OpenBigWin(UILevel level, UIBigWinData data);
