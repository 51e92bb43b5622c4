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
// Adds all that the game needs to a gateway: players, who are saved in a SQLite file, features, machines, and the text
// files with fixed replies (conversation.h). `seed` is for its random numbers.
StandIn AddStandIn(Gateway& gateway, const std::string& playersFile, std::uint64_t seed);

// Starts a gateway and web services inside the game. They end with the engine.
void UseEmbeddedGateway();
// Connects the game to the gateway at "HOST:PORT", "ws://..." or "wss://...", and ignores the list of gateways. Throws
// std::invalid_argument for other addresses.
void UseGatewayAt(const std::string& address);

// Makes the game download modules before it can use them. `folder` has a subfolder for each module, named after the
// module's type. A server for these downloads runs inside the game. Call this before the SDK reads its lists.
// UseEmbeddedGateway calls it with gateway/modules.
void OfferModules(const std::string& folder);
