#pragma once
// What the game's features ask of its server. Each has a folder here, and no list names it. One of its
// files ends with
//
//   class VipClub : public FeaturePart { ... };  // feature_part.h
//
//   namespace Vip {
//   void Add(const FeatureHost& host) { host.gateway.Add<VipClub>(host); }
//   }
//
// Features are asked before the machines. One that belongs to machines answers their further commands here, and adds to
// their answers by tables.OnAnswer: tablemates/table_games.cpp does.
//
// What a feature always says in the same way stands beside it, as a conversation: road/road.txt.

#include "gateway/events.h"
#include "gateway/players.h"
#include "gateway/store.h"
#include "gateway/tables.h"
#include "protocol/command_ids.h"

// In the lobby's envelope.
constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }

struct FeatureHost {
  Gateway& gateway;
  Players& players;
  Events& events;
  Tables& tables;
  Goods& goods;
  Store& store;
  std::uint64_t seed;  // of its own chance
};

void AddFeatures(const FeatureHost& host);  // all that there are, in the order of their names
