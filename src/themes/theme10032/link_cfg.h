#pragma once

#include "slot/machine/machine_entry.h"

class LinkCfg : public MachineCfg {
 public:
  // Returns "4608 WAYS", as this machine has no paylines.
  std::string GetLocalThemeLine() const override;
};
