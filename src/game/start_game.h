#pragma once

#include <string>

// Starts the whole game, from its launcher on, in an engine with stand-ins for the phone. `gateway`: its address;
// empty: the built-in one. Throws std::invalid_argument if it isn't an address.
void StartGame(const std::string& gateway = {});
