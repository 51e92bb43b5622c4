#pragma once
// A message that the gateway saves for each player, by name:
//
//   const PlayerRecord<UserWinBoxInfo> gems_{host_.players, "wish gems"};
//
//   const auto gems = gems_.Of(player);
//   gems->winBoxData.push_back(...);
//   gems_.Keep(player, *gems);

#include "gateway/players.h"

template <class T>
class PlayerRecord {
 public:
  PlayerRecord(Players& players, std::string name) : players_(players), name_(std::move(name)) {}

  // Returns the saved message, or null if there is none.
  msg::Sub<T> Known(std::int64_t userID) const {
    const std::string bytes = players_.LoadValue(userID, name_);
    return bytes.empty() ? nullptr : msg::Parse<T>(bytes);
  }
  msg::Sub<T> Known(const Player& player) const { return Known(player.userID); }
  // Returns the saved message, or an empty one if there is none.
  msg::Sub<T> Of(std::int64_t userID) const {
    msg::Sub<T> known = Known(userID);
    known.ensure();
    return known;
  }
  msg::Sub<T> Of(const Player& player) const { return Of(player.userID); }

  void Keep(std::int64_t userID, const T& message) const { players_.SaveValue(userID, name_, msg::Serialize(message)); }
  void Keep(const Player& player, const T& message) const { Keep(player.userID, message); }
  void Forget(const Player& player) const { players_.SaveValue(player.userID, name_, ""); }

 private:
  Players& players_;
  const std::string name_;
};
