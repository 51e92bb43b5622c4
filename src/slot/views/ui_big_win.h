#pragma once
// The big-win celebration, which counts up a large win over the whole screen.

#include <cstdint>
#include <functional>

#include "api/slot_kinds.h"
#include "framework/ui_panel.h"
#include "slot/config/big_win_style.h"

struct UIBigWinExtraMsg {
  std::int64_t totalWin = 0;  // amount at the end of the count
  std::int64_t baseBet = 0;
  std::int64_t starWin = 0;  // amount at the start of the count ("star" is short for "start")
};
struct UIBigWinData : UIPanelData {
  UIBigWinType type{};
  UIBigWinExtraMsg extraMsg;
  std::function<void()> closeBack;
  bool BCheckIsFinish = false;
  std::optional<BigWinStyle> style;  // none: the common style
};

void OpenBigWin(UILevel level, UIBigWinData data);
