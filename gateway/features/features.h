#pragma once
// The server's side of the game's features. Each feature has a folder here. A feature needs no entry in a list: one of
// its files ends with
//
//   class VipClub : public FeaturePart { ... };  // feature_part.h
//
//   namespace Vip {
//   void Add(const FeatureHost& host) { host.gateway.Add<VipClub>(host); }
//   }
//
// A message goes to the features first, and then to the machines. So a feature can answer commands that the machines
// don't know. By tables.OnAnswer, it can also add to the machines' replies, as tablemates/table_games.cpp does.
//
// Replies that are always the same can be in a text file in the feature's folder, such as road/road.txt.

#include "gateway/events.h"
#include "gateway/players.h"
#include "gateway/store.h"
#include "gateway/tables.h"
#include "protocol/command_ids.h"

// Returns the message ID of a lobby command. All lobby commands share one ID of the connection, CMD_ID_PRIVATE.
constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }

struct FeatureHost {
  Gateway& gateway;
  Players& players;
  Events& events;
  Tables& tables;
  Goods& goods;
  Store& store;
  std::uint64_t seed;  // start value for the feature's random numbers
};

void AddFeatures(const FeatureHost& host);  // adds all features, sorted by name
