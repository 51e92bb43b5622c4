#pragma once
// What gifts are worth to a player: they become more with his bets, and none is less than a spin that he plays.

#include "gateway/features/features.h"

constexpr std::int64_t kFreeSpins = 3;  // that free coins are worth at least

// What takes him long is worth more of them.
inline std::int64_t GiftFor(const Player& player, std::int64_t beginners, std::int64_t spins = 1) {
  return std::max(beginners * player.worth, spins * player.LeastGift());
}

// Coins that were counted out when something began follow his bets: whoever tells or pays them raises them first. What
// he has seen never becomes less.
template <class Coins>
bool Raise(Coins&& coins, std::int64_t now) {
  const bool isMore = now > coins;
  if (isMore) coins = now;
  return isMore;
}

// The same for coins that he is shown ahead: in a season they never become less, so that he is paid what he was
// promised.
class SeasonWorth {
 public:
  SeasonWorth(const FeatureHost& host, std::string note) : host_(host), note_(std::move(note)) {}

  std::int64_t Of(const Player& player) const { return Promised(player, note_, player.worth); }
  std::int64_t Spin(const Player& player) const { return Promised(player, note_ + kSpin, player.LeastGift()); }
  std::int64_t Gift(const Player& player, std::int64_t beginners, std::int64_t spins = 1) const {
    return std::max(beginners * Of(player), spins * Spin(player));
  }
  std::int64_t SpinsOf(const Player& player, std::int64_t beginners) const {
    return Player{.giftBet = Promised(player, note_ + kGift, player.giftBet)}.SpinsOf(beginners);
  }
  std::int64_t ShownOf(const Player& player, std::int64_t beginners) const {
    return Promised(player, note_ + kShow, player.ShownOf(1)) * beginners;
  }
  void End(const Player& player) const {
    for (const std::string& note : {note_, note_ + kSpin, note_ + kGift, note_ + kShow})
      host_.players.SetNote(player.userID, note, "1");
  }

 private:
  static constexpr const char *kSpin = " of a spin", *kGift = " of a gift", *kShow = " of a show";

  std::int64_t Promised(const Player& player, const std::string& note, std::int64_t now) const {
    const std::int64_t promised = host_.players.Number(player.userID, note, 1);
    if (now > promised) host_.players.SetNote(player.userID, note, std::to_string(now));
    return std::max(promised, now);
  }

  const FeatureHost host_;
  const std::string note_;
};
