#pragma once
// The server's side of the game's features. Each feature has a folder here, and no list names it. One of its files ends
// with
//
//   class VipClub : public FeaturePart { ... };  // feature_part.h
//
//   namespace Vip {
//   void Add(const FeatureHost& host) { host.gateway.Add<VipClub>(host); }
//   }
//
// Features are asked before the machines. So a feature can answer further commands of machines, and add to their
// replies by tables.OnAnswer, as tablemates/table_games.cpp does.
//
// Replies that are always the same can be a conversation in the same folder, such as road/road.txt.

#include "gateway/events.h"
#include "gateway/players.h"
#include "gateway/store.h"
#include "gateway/tables.h"
#include "protocol/command_ids.h"

// The ID of a command in the lobby's envelope.
constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }

struct FeatureHost {
  Gateway& gateway;
  Players& players;
  Events& events;
  Tables& tables;
  Goods& goods;
  Store& store;
  std::uint64_t seed;  // for the feature's random numbers
};

void AddFeatures(const FeatureHost& host);  // adds all features, sorted by name
