#pragma once

#include "slot/machine/machine_entry.h"

class LinkCfg : public MachineCfg {
 public:
  // Returns "4608 WAYS". This machine has no paylines: any choice of one cell on each reel is a way to win.
  std::string GetLocalThemeLine() const override;
};
