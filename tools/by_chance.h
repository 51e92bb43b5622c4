#pragma once
// What a machine's wishes bring, but chance hardly ever does. Tests and testers wish for a feature, so nobody else
// would miss it.

#include "gateway/play/slot_machine.h"

struct RareOutcome {
  std::string wish;                   // that brings it
  std::string field;                  // of the answer, which shows it
  std::map<std::int64_t, int> times;  // by what stands there: so often it came by chance
};

// Those that come no more than once in so many spins. The wishes are those that the files of machines tell of, and the
// same with other numbers.
std::vector<RareOutcome> RareOutcomes(const std::string& folder, int spins, int rarerThan);
