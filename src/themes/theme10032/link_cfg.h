#pragma once

#include "slot/machine/plain_entry.h"

class LinkCfg : public PlainCfg {
 public:
  std::string GetLocalThemeLine() const override;  // all ways, in place of lines
};
