#pragma once

#include "slot/board/symbols.h"

// Animates a large symbol, which covers several cells: its picture swells when it wins.
class LargeAnim : public AbstractSlotSymbolAnim {
  Node& Picture() const { return *node->Children().back(); }
  void OnShowWin() override { CustomShowWinScale(Picture(), 1, 1.06F); }
  void OnHideWin() override { CustomHideWinScale(Picture(), 1); }
  void OnClear() override {
    OnHideWin();
    AbstractSlotSymbolAnim::OnClear();
  }
};
