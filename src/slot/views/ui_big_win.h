#pragma once
// A win of at least twice the bet, counted up over the whole screen.

#include <cstdint>
#include <functional>

#include "api/slot_kinds.h"
#include "framework/ui_panel.h"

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
};

void OpenBigWin(UILevel level, UIBigWinData data);
// The same in stages, with effects that the machine brings. For wins from BIG on.
void OpenStagedBigWin(UILevel level, UIBigWinData data);
