#pragma once

#include <functional>
#include <vector>

#include "gateway/features/features.h"

// Returns the neighbours, invented players, who sit at the player's table now.
using TableSeats = std::function<std::vector<int>(const GatewayClient& client)>;

// Adds the table-wide games. Defined in table_games.cpp.
void AddTableGames(const FeatureHost& host, TableSeats seats);
