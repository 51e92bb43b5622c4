#pragma once
// The latest lines of the log, to be shown inside the game.

#include <string>
#include <vector>

std::vector<std::string> LatestLines();  // at most 40, the newest last; from any thread
