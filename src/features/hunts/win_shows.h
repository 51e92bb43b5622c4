#pragma once

#include <cstdint>
#include <vector>

void AddWinShows();  // registers the two displays of large wins that are in win_shows.cpp

// Splits a score into `count` parts, which float up while the display counts up to the score.
std::vector<std::int64_t> ScoreParts(std::int64_t score, int count);
