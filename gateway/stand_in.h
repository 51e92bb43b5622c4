#pragma once
// What the game talks to when somebody plays it. Either is called within the engine, before the SDK starts.

#include <string>

class Gateway;

// All that the gateway knows when somebody plays: its players, who are kept in a SQLite file, and what it says.
void AddStandIn(Gateway& gateway, const std::string& playersFile);

// A gateway inside the game, and web services beside it, as long as the engine lives.
void UseGatewayInside();
// The gateway at "HOST:PORT", or at a "ws://" or "wss://" address, whatever the list of gateways says. Throws
// std::invalid_argument when it is neither.
void UseGatewayAt(const std::string& address);
