#pragma once
// What follows a turn: pop-ups, and hints at a higher bet.

#include "framework/bindable_property.h"

struct ISpinFinishSystem {
  BindableProperty<bool> IsShowAddBet{false};  // the game has suggested a higher bet
  virtual void Reset() = 0;                    // when a machine begins
  virtual void HandleSpinFinishPopUI() = 0;
  virtual void ShowAddBetCfg() = 0;

 protected:
  ~ISpinFinishSystem() = default;
};
