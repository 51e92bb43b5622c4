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
  int tries_ = 0;            // number of presses since the last progress
  bool wasWaiting_ = false;  // a timed pause was running in this second, so the machine isn't stuck
  // leadsOn_: the pressed control may continue the turn
  // wishes_: the player has pressed SPIN
  bool leadsOn_ = false, wishes_ = false;
  // offered_: controls that can be pressed now. always_: controls that can also be pressed between turns.
  std::vector<Ref<Control>> offered_, always_;
  std::vector<Ref<Control>> tried_;  // controls that were pressed since the last change of `offered_`
};
