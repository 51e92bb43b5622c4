#pragma once
// Calls parts of the game in a fixed order at moments such as a login or a new day. A part adds its callbacks at its
// start:
//
//   Lifecycle::At(LifecycleEvent::Login, LoginOrder::RankLists, *this, [this] { ... });
//   Lifecycle::Every(60, SecondOrder::WorldHunt, *this, [this] { ... });
//   Lifecycle::At(LifecycleEvent::Day, *this, [this] { ... });  // no fixed place: comes last
//
// If a callback throws, the error is logged, and the other callbacks still run.

#include <functional>

#include "engine/object.h"

enum class LifecycleEvent {
  PlayerChanged,  // another player has logged in: clear all data of the last one. No new data has arrived yet
  NewData,        // the first data about the player has arrived
  ConfigTexts,    // the configuration texts can be read
  Login,          // once after each login, later than NewData and ConfigTexts
  Logout,         // the player logs out: open panels are about to close
  Platform,       // each time the server sends the player's complete data
  Lobby,          // each time the lobby opens
  Second,         // each second during play
  Machine,        // before a machine is loaded
  Day,            // a new server day has begun during play: request all daily data again
};

// The order of the callbacks at each event. Lower numbers come first.
namespace NewDataOrder {
enum : int { QuestRookie = 10, Challenge = 20 };
}
namespace ConfigTextsOrder {
enum : int { Missions = 10, Stamps = 20, Challenge = 30 };
}
namespace LoginOrder {
enum : int {
  UnseenRewards = 5,
  HeadByChance = 10,
  Club = 20,
  SocialWins = 30,
  OldAvatars = 40,
  MonthCard = 50,
  RankLists = 60,
  DreamTown = 70,
  NewMachinePass = 80,
  Invitation = 90,
  Platform = 100
};
}
namespace PlatformOrder {
enum : int { RegularGift = 10, Store = 20, Treasure = 30, Version = 40, Mail = 50 };
}
namespace LobbyOrder {
enum : int {
  NewIslandPass = 10,
  IslandPass = 20,
  Missions = 30,
  Mail = 40,
  FirstGift = 50,
  QuestRank = 60,
  SignIn = 70,
  ClientHall = 80
};
}
namespace SecondOrder {
enum : int {
  Active = 10,
  Lounge = 20,
  Shop = 30,
  Coupons = 40,
  MonthCard = 60,
  LimitGift = 70,
  Ranks = 80,
  QuestRank = 90,
  Broadcast = 100,
  StampSeason = 110,
  Downloads = 120,
  TeamMatch = 130,
  WorldHunt = 140,
  Stamps = 150,
  Challenge = 160,
  Holiday = 170
};
}
namespace MachineOrder {
enum : int { Social = 10, Ranks = 20 };
}

namespace Lifecycle {

constexpr int kLast = 1000;

// Calls `call` at each such event, until `owner` is destroyed. `place`: the order of the callbacks, lowest first.
void At(LifecycleEvent moment, int place, Object& owner, std::function<void()> call);
inline void At(LifecycleEvent moment, Object& owner, std::function<void()> call) {
  At(moment, kLast, owner, std::move(call));
}
void Every(int seconds, int place, Object& owner, std::function<void()> call);
inline void Every(int seconds, Object& owner, std::function<void()> call) {
  Every(seconds, kLast, owner, std::move(call));
}
void Announce(LifecycleEvent moment);

}  // namespace Lifecycle
