#pragma once

#include "features/machine_pass/new_slots_pass_system.h"

// How much of a machine's mission is done.
struct MissionPart {
  float part = 0;

  explicit MissionPart(int themeID);
  std::string Text() const;  // "33%"
};
