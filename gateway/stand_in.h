#pragma once
// Gives the game a stand-in for its server: a gateway inside the game, or one at an address. Call UseEmbeddedGateway or
// UseGatewayAt after the engine has started and before the SDK starts.

#include <string>

class Gateway;
class Players;
class Store;

struct StandIn {
  Players& players;
  Store& store;
};
// Adds all that the game needs to a gateway. `playersFile`: SQLite file with the players; `seed`: for random numbers
StandIn AddStandIn(Gateway& gateway, const std::string& playersFile, std::uint64_t seed);

// Starts a gateway and web services inside the game. They end with the engine.
void UseEmbeddedGateway();
// Connects the game to the gateway at "HOST:PORT", "ws://..." or "wss://...", and ignores the list of gateways. Throws
// std::invalid_argument for other addresses.
void UseGatewayAt(const std::string& address);

// Makes the game download modules before it can use them. Call this before the SDK reads its lists. `folder`: has a
// subfolder for each module
void OfferModules(const std::string& folder);
