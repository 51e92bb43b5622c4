#pragma once

#include "features/machine_pass/new_slots_pass_system.h"

// Progress in the current mission of a machine's pass, from 0 to 1.
struct MissionPart {
  float part = 0;

  explicit MissionPart(int themeID);
  std::string Text() const;  // such as "33%"
};
