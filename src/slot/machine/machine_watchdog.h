#pragma once

#include "api/base_classes.h"

// Detects a machine that is stuck: nothing happens, whatever the player presses. Then the game returns to the lobby.
class MachineWatchdog : public AbstractMonoController {
 protected:
  void OnListenEvent() override;
  void OnFrame() override;

 private:
  Task<> Watch();
  bool HasWayOut() const;
  bool OffersMore() const;
  bool HasTried(const Ref<Control>& control) const;
  int idleSeconds_ = 0;
  int tries_ = 0;            // presses in this time that had no effect
  bool wasWaiting_ = false;  // a DelayManager wait was running in this second
  // leadsOn_: the pressed control may lead on. wishes_: the press asked for a spin.
  bool leadsOn_ = false, wishes_ = false;
  // Controls that can be pressed now, and those between turns, which don't lead a turn on.
  std::vector<Ref<Control>> offered_, always_;
  std::vector<Ref<Control>> tried_;  // pressed since `offered_` has changed
};
