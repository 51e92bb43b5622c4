#pragma once

#include "api/bases.h"

// A machine in which nothing goes on, and out of which nothing leads, whatever the player presses: the game leaves it,
// whatever the reason is.
class MachineWatch : public AbstractMonoController {
 protected:
  void OnListenEvent() override;
  void OnFrame() override;

 private:
  Task<> Watch();
  bool HasWayOut() const;
  bool OffersMore() const;
  bool HasTried(const Ref<Control>& control) const;
  int still_ = 0;                          // seconds without a sign of life
  int tries_ = 0;                          // presses meanwhile that led to nothing
  bool isWaited_ = false;                  // for a pause to end, in this second
  bool leadsOn_ = false, wishes_ = false;  // what the finger is on; it was a wish for a spin
  // What the machine offers to press, now and between turns; that leads no turn on.
  std::vector<Ref<Control>> offered_, always_;
  std::vector<Ref<Control>> tried_;  // since something else was offered
};
