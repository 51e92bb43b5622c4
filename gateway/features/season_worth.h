#pragma once
// What a spin is worth to a player in a season, for coins that he is shown ahead: it becomes more with his bets, and
// never less, so that he is paid what he was promised.

#include "gateway/features/features.h"

class SeasonWorth {
 public:
  SeasonWorth(const FeatureHost& host, std::string note) : host_(host), note_(std::move(note)) {}

  std::int64_t Of(const Player& player) const {
    const std::int64_t promised = host_.players.Number(player.userID, note_, 1);
    const std::int64_t worth = std::max(promised, player.worth);
    if (worth != promised) host_.players.SetNote(player.userID, note_, std::to_string(worth));
    return worth;
  }
  void End(const Player& player) const { host_.players.SetNote(player.userID, note_, "1"); }

 private:
  const FeatureHost host_;
  const std::string note_;
};
