#pragma once

#include "slot/machine/plain_entry.h"

class LinkCfg : public PlainCfg {
 public:
  std::string GetLocalThemeLine() const override;  // the number of ways, instead of paylines
};
