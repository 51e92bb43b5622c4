#pragma once
// The older kind of machine view. Its states are plain objects that the machine sets; they order their own steps, so
// that a state which the slot core chose and one that a result brought are the same to them.

#include "slot/machine/theme_view.h"

class AbstractThemeView : public AbstractThemeViewNew {
 protected:
  IThemeNew *ngTheme = nullptr, *fgTheme = nullptr, *bgTheme = nullptr;  // RegisterTheme sets those that there are

  IThemeNew* NgTheme() final { return ngTheme; }
  IThemeNew* FgTheme() final { return fgTheme; }
  IThemeNew* BgTheme() final { return bgTheme; }
  Task<> Handle(RspNotifyCommonSpinEvent event) override;
  Task<> HandleNoneState(bool isReEnter) override { return EndTurn(isReEnter); }  // the states choose the board
  void BoardShown(BoardType type, bool isInit) override;
};
