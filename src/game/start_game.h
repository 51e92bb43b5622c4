#pragma once

#include <string>

// Starts the whole game, with stand-ins for the phone. `gateway`: the gateway's address; empty: the built-in gateway.
void StartGame(const std::string& gateway = {});
