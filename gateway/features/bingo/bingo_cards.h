#pragma once
// The player's bingo cards, which are in the inbox until their prizes are paid.

#include "base/time_units.h"
#include "gateway/features/activities.h"
#include "gateway/play/rng.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // a full card pays its stake this many times

  // Returns the stake of a new card, in coins. All prizes of the card are multiples of the stake.
  static std::int64_t StakeFor(const Player& player) {
    // The lowest prize, 5 stakes, must be worth at least a spin.
    constexpr std::int64_t kStake = 20'000, kFirstLine = 5;
    return std::max(player.ScaleCoins(kStake), player.MinimumGift() / kFirstLine);
  }

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), rng_(host.seed) {}

  // Creates a card, and returns its ID.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins);

  // Returns null if there is no such card, or if it was already paid.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const { return Numbered(number).Known(player); }
  void Keep(const Player& player, std::int32_t number, const Card& card) { Numbered(number).Keep(player, card); }
  void End(const Player& player, std::int32_t number);

  // Removes expired cards, and raises the prizes of the others if the player now bets more.
  void Review(const Player& player);

  // Adds the cards to the data of the level rush, an activity in which players win bingo cards.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const;
  void Tell(const Player& player);

 private:
  static constexpr std::int32_t kKeptNew = 7 * kDaySeconds, kKeptBegun = 30 * kDaySeconds;
  PlayerRecord<Card> Numbered(std::int32_t number) const {
    return {host_.players, "bingo card " + std::to_string(number)};
  }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  // All cards, and the ID of the newest one.
  const PlayerRecord<PlatEvent::UserNewLevelRushInfo> list_{host_.players, "bingo cards"};
  Activities activities_;
  Rng rng_;
};
