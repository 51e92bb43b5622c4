#pragma once
// Finds outcomes that always come when a test wishes for them, but hardly ever by chance. Tests alone wouldn't show
// that players never get them.

#include "gateway/play/slot_machine.h"

struct RareOutcome {
  std::string wish;                   // the wish that brings this outcome, in the words of next_spins.txt
  std::string field;                  // the reply's field that shows this outcome
  std::map<std::int64_t, int> times;  // how often each value came by chance
};

// Returns the outcomes that come at most once in `rarerThan` spins. Tries the wishes that the comments of the machine's
// files describe, also with other numbers.
std::vector<RareOutcome> RareOutcomes(const std::string& folder, int spins, int rarerThan);
