#pragma once
// The player's bingo cards. Each card stays in the inbox until it is finished and paid. The game reads the cards from
// the data of the level rush, so this activity is always on.

#include "gateway/features/activities.h"
#include "gateway/play/rng.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // a full card pays this many times its stake

  // The stake of a card from a level rush.
  static std::int64_t StakeFor(const Player& player) {
    // The first line pays 5 stakes. That must be at least what a spin is worth.
    constexpr std::int64_t kStake = 20'000, kFirstLine = 5;
    return std::max(player.ScaleCoins(kStake), player.MinimumGift() / kFirstLine);
  }

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), rng_(host.seed) {}

  // Puts a new card into the inbox, and returns its number.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins);

  // The player's card with that number; null if there is none, or if it was paid.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const { return Numbered(number).Known(player); }
  void Keep(const Player& player, std::int32_t number, const Card& card) { Numbered(number).Keep(player, card); }
  void End(const Player& player, std::int32_t number);

  // Removes expired cards, and raises the prizes of the others with the player's bets. A card that the player has begun
  // or bought spins for is kept for another 30 days, counted from now.
  void Review(const Player& player);

  // Adds the cards to the data of the level rush. A rush without tasks gets one, since the game would ignore it.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const;
  void Tell(const Player& player);

 private:
  static constexpr std::int32_t kDay = 86'400, kKeptNew = 7 * kDay, kKeptBegun = 30 * kDay;
  PlayerRecord<Card> Numbered(std::int32_t number) const {
    return {host_.players, "bingo card " + std::to_string(number)};
  }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const PlayerRecord<PlatEvent::UserNewLevelRushInfo> list_{host_.players,
                                                            "bingo cards"};  // with the last card's number
  Activities activities_;
  Rng rng_;
};
