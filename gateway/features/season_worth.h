#pragma once
// The value of gifts. It grows with the player's bets, and is never less than a spin.

#include "gateway/features/features.h"

constexpr std::int64_t kFreeSpins = 3;  // the least value of free coins, in spins

// A beginner's coins, raised for the player. They are worth at least `spins` spins; use more for gifts that take long.
inline std::int64_t GiftFor(const Player& player, std::int64_t beginners, std::int64_t spins = 1) {
  return std::max(beginners * player.worth, spins * player.MinimumGift());
}

// Raises a saved amount if it is worth more now. Call this before showing or paying it, so that it follows the player's
// bets and never falls. Returns true if it has changed.
template <class Coins>
bool Raise(Coins&& coins, std::int64_t now) {
  const bool isMore = now > coins;
  if (isMore) coins = now;
  return isMore;
}

// The value of rewards that are shown in advance. It never falls during a season, so that the player gets at least what
// was promised.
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
