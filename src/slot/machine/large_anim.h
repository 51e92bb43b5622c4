#pragma once

#include "slot/board/symbols.h"

// Of a picture of several cells: as large as it is, it only swells. The picture is its last child.
class LargeAnim : public AbstractSlotSymbolAnim {
  Node& Picture() const { return *node->Children().back(); }
  void OnShowWin() override { CustomShowWinScale(Picture(), 1, 1.06F); }
  void OnHideWin() override { CustomHideWinScale(Picture(), 1); }
  void OnClear() override {
    OnHideWin();
    AbstractSlotSymbolAnim::OnClear();
  }
};
