#pragma once

#include "api/bases.h"

// A machine in which nothing goes on, and out of which nothing leads: the game leaves it, whatever the reason is.
class MachineWatch : public AbstractMonoController {
 protected:
  void OnListenEvent() override;

 private:
  Task<> Watch();
  bool HasWayOut() const;
  int still_ = 0;  // seconds without a sign of life
};
