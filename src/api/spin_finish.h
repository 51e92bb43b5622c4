#pragma once
// What the game does after a spin: it opens pop-ups, and suggests a higher bet.

#include "framework/bindable_property.h"

struct ISpinFinishSystem {
  BindableProperty<bool> IsShowAddBet{false};  // true: the game is suggesting a higher bet
  virtual void Reset() = 0;                    // called when a machine starts
  virtual void HandleSpinFinishPopUI() = 0;
  virtual void ShowAddBetCfg() = 0;

 protected:
  ~ISpinFinishSystem() = default;
};
