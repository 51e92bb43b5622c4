#pragma once

#include <string>

// Starts the whole game, beginning with its launcher. The phone is replaced by stand-ins. `gateway` is the address of
// the gateway to use; empty: the built-in gateway. Throws std::invalid_argument if the address is invalid.
void StartGame(const std::string& gateway = {});
