#pragma once
// The log as it was last printed, for who looks at it inside the game.

#include <string>
#include <vector>

std::vector<std::string> LatestLines();  // at most 40, the newest last; from any thread
