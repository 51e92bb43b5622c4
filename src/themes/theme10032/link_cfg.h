#pragma once

#include "slot/machine/machine_entry.h"

class LinkCfg : public MachineCfg {
 public:
  std::string GetLocalThemeLine() const override;  // the number of ways, instead of paylines
};
