#pragma once
// Moments at which parts act, in an order that counts: the server hears the requests after a login as they stand here.
// Whoever has something to do at one says so when it starts, with its place:
//
//   Moments::At(Moment::Login, AtLogin::RankLists, *this, [this] { ... });
//   Moments::Every(60, AtSecond::WorldHunt, *this, [this] { ... });
//   Moments::At(Moment::Day, *this, [this] { ... });  // any place will do
//
// Without a place it comes after all that have one: so does a new feature, unless others build on what it does.
// One that fails is logged, and those after it still run.

#include <functional>

#include "engine/object.h"

enum class Moment {
  Stranger,  // another player than before has logged in, and nothing is known of him yet: forget the last one
  NewData,   // the first information about the player has come
  Texts,     // the configuration texts can be read
  Login,     // once for each login, after that
  Logout,    // he goes back to the login screen: what he looks at is about to close
  Platform,  // with each answer that describes the player as a whole
  Lobby,     // each time the lobby opens
  Second,    // while somebody plays
  Machine,   // before a machine is loaded
  Day,       // the server's new day has begun while somebody plays. What he may do daily has to be asked for again
};

// Places
namespace AtNewData {
enum : int { QuestRookie = 10, Challenge = 20 };
}
namespace AtTexts {
enum : int { Missions = 10, Stamps = 20, Challenge = 30 };
}
namespace AtLogin {
enum : int {
  Untold = 5,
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
namespace AtPlatform {
enum : int { RegularGift = 10, Store = 20, Treasure = 30, Version = 40, Mail = 50 };
}
namespace AtLobby {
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
namespace AtSecond {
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
namespace AtMachine {
enum : int { Social = 10, Ranks = 20 };
}

namespace Moments {

constexpr int kLast = 1000;

// Until `owner` ends.
void At(Moment moment, int place, Object& owner, std::function<void()> call);
inline void At(Moment moment, Object& owner, std::function<void()> call) { At(moment, kLast, owner, std::move(call)); }
void Every(int seconds, int place, Object& owner, std::function<void()> call);
inline void Every(int seconds, Object& owner, std::function<void()> call) {
  Every(seconds, kLast, owner, std::move(call));
}
void Announce(Moment moment);

}  // namespace Moments
