#pragma once
// Finds outcomes that tests can wish for, but that normal spins hardly ever bring. All tests would pass, although
// players never see such an outcome.

#include "gateway/play/slot_machine.h"

struct RareOutcome {
  std::string wish;                   // the wish that brings this outcome, as in the file next_spins.txt
  std::string field;                  // the field of the server's reply that shows this outcome
  std::map<std::int64_t, int> times;  // how often normal spins brought each value of this field
};

// Returns the outcomes that come less often than once in `rarerThan` spins. Tries all wishes that are described in the
// comments of the machine's source files, also with other numbers.
std::vector<RareOutcome> RareOutcomes(const std::string& folder, int spins, int rarerThan);
