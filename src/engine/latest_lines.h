#pragma once
// The latest lines of the log, to be shown inside the game.

#include <string>
#include <vector>

std::vector<std::string> LatestLines();  // returns up to 40 lines of the log, the newest last; callable from any thread
