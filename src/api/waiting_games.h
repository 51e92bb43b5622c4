#pragma once
// Free games that a player has left: they wait in their machine, and the lobby marks it.

#include <string>

inline std::string WaitingGamesKey(int playID) { return "FreeGamesWait" + std::to_string(playID); }  // of the storage
