#pragma once
// Finds what a machine's wishes bring, but chance hardly ever. Tests wish for features, so nothing else would show that
// players never get them.

#include "gateway/play/slot_machine.h"

struct RareOutcome {
  std::string wish;                   // brings this outcome
  std::string field;                  // the reply's field that shows this outcome
  std::map<std::int64_t, int> times;  // how often each value came by chance
};

// Outcomes that come at most once in `rarerThan` spins. Tries the wishes in the comments of the machine's files, also
// with other numbers.
std::vector<RareOutcome> RareOutcomes(const std::string& folder, int spins, int rarerThan);
