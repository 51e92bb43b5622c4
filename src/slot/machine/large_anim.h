#pragma once

#include "slot/board/symbols.h"

// Animation of a picture that covers several cells: it swells slightly. The picture is the node's last child.
class LargeAnim : public AbstractSlotSymbolAnim {
  Node& Picture() const { return *node->Children().back(); }
  void OnShowWin() override { CustomShowWinScale(Picture(), 1, 1.06F); }
  void OnHideWin() override { CustomHideWinScale(Picture(), 1); }
  void OnClear() override {
    OnHideWin();
    AbstractSlotSymbolAnim::OnClear();
  }
};
