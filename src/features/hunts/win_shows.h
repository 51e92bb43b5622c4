#pragma once

#include <cstdint>
#include <vector>

void AddWinShows();  // registers their templates

// Splits a score into `count` amounts, which float up while the score counts. Each amount is larger than the last one.
// The final amount is the rest.
std::vector<std::int64_t> ScoreParts(std::int64_t score, int count);
