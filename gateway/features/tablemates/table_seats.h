#pragma once

#include <functional>
#include <vector>

#include "gateway/features/features.h"

// Which of the neighbours sit at his table now.
using TableSeats = std::function<std::vector<int>(const GatewayClient& client)>;

// The games that a whole table plays, in a file of their own.
void AddTableGames(const FeatureHost& host, TableSeats seats);
