#pragma once

#include "slot/machine/machine_entry.h"

class LinkCfg : public MachineCfg {
 public:
  std::string GetLocalThemeLine() const override;  // this machine has ways instead of paylines, and shows their number
};
