#pragma once
// What gifts are worth, in coins. The amounts grow with the player's bets.

#include "gateway/features/features.h"

constexpr std::int64_t kFreeSpins = 3;  // a gift of coins pays for at least this many spins

// Returns the coins of a gift. `beginners`: the coins for a player at level 1. `spins`: the gift pays for at least this
// many spins.
inline std::int64_t GiftFor(const Player& player, std::int64_t beginners, std::int64_t spins = 1) {
  return std::max(beginners * player.worth, spins * player.MinimumGift());
}

// Raises the saved amount `coins` to `now`, but never lowers it. Returns true if it was raised.
template <class Coins>
bool Raise(Coins&& coins, std::int64_t now) {
  const bool isMore = now > coins;
  if (isMore) coins = now;
  return isMore;
}

// The factor for rewards that are shown long before they are paid. It never falls during a season.
class SeasonWorth {
 public:
  SeasonWorth(const FeatureHost& host, std::string note) : host_(host), note_(std::move(note)) {}

  std::int64_t Of(const Player& player) const { return Promised(player, note_, player.worth); }
  std::int64_t Spin(const Player& player) const { return Promised(player, note_ + kSpin, player.MinimumGift()); }
  std::int64_t Gift(const Player& player, std::int64_t beginners, std::int64_t spins = 1) const {
    return std::max(beginners * Of(player), spins * Spin(player));
  }
  std::int64_t ScaleCoins(const Player& player, std::int64_t beginners) const {
    return Player{.giftBet = Promised(player, note_ + kGift, player.giftBet)}.ScaleCoins(beginners);
  }
  std::int64_t ScaleShowCoins(const Player& player, std::int64_t beginners) const {
    return Promised(player, note_ + kShow, player.ScaleShowCoins(1)) * beginners;
  }
  void End(const Player& player) const {
    for (const std::string& note : {note_, note_ + kSpin, note_ + kGift, note_ + kShow})
      host_.players.SaveValue(player.userID, note, "1");
  }

 private:
  static constexpr const char *kSpin = " of a spin", *kGift = " of a gift", *kShow = " of a show";

  std::int64_t Promised(const Player& player, const std::string& note, std::int64_t now) const {
    const std::int64_t promised = host_.players.Number(player.userID, note, 1);
    if (now > promised) host_.players.SaveValue(player.userID, note, std::to_string(now));
    return std::max(promised, now);
  }

  const FeatureHost host_;
  const std::string note_;
};
