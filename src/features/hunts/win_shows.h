#pragma once

#include <cstdint>
#include <vector>

void AddWinShows();  // their templates

// The amounts that float up while a score counts: each larger than the one before, and what is left at the end.
std::vector<std::int64_t> ScoreParts(std::int64_t score, int count);
