#pragma once

#include <cstdint>
#include <vector>

void AddWinShows();  // makes both displays in win_shows.cpp available under the names of their templates

// Splits a score into `count` amounts, which float up while the score counts.
std::vector<std::int64_t> ScoreParts(std::int64_t score, int count);
