#pragma once
// What the game talks to when somebody plays it. Either is called within the engine, before the SDK starts.

#include <string>

class Gateway;
class Players;
class Store;

struct StandIn {
  Players& players;
  Store& store;
};
// All that the gateway knows when somebody plays: its players, who are kept in a SQLite file, what it says to them, and
// the machines. The seed is where their chance starts.
StandIn AddStandIn(Gateway& gateway, const std::string& playersFile, std::uint64_t seed);

// A gateway inside the game, and web services beside it, as long as the engine lives.
void UseGatewayInside();
// The gateway at "HOST:PORT", or at a "ws://" or "wss://" address, whatever the list of gateways says. Throws
// std::invalid_argument when it is neither.
void UseGatewayAt(const std::string& address);

// The game must download these modules before it can use them, from a server inside: one folder each, named after the
// module's type. The gateway inside offers those in gateway/modules. Before the SDK has read its lists.
void OfferModules(const std::string& folder);
