#pragma once

#include <cstdint>
#include <vector>

void AddWinShows();  // registers their templates

// Splits a score into `count` amounts, which float up while it counts. Each is larger than the one before; the last one
// is the rest.
std::vector<std::int64_t> ScoreParts(std::int64_t score, int count);
