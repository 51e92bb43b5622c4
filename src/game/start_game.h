#pragma once

#include <string>

// Begins the whole game as a player has it, from its launcher on, within an engine that has its stand-ins. Without an
// address the gateway is inside. Throws std::invalid_argument for one that is none.
void StartGame(const std::string& gateway = {});
