#pragma once

#include "features/machine_pass/new_slots_pass_system.h"

// The progress of a machine's current mission, from 0 to 1.
struct MissionPart {
  float part = 0;

  explicit MissionPart(int themeID);
  std::string Text() const;  // "33%"
};
