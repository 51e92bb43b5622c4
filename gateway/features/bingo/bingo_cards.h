#pragma once
// The player's bingo cards, which are in the inbox until their prizes are paid. The game finds them in the data of the
// level rush. So the server sends these data even if no rush is running.

#include "gateway/features/activities.h"
#include "gateway/play/rng.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // a full card pays its stake this many times

  // Returns the stake of a card from a level rush, in coins. All prizes of the card are multiples of the stake.
  static std::int64_t StakeFor(const Player& player) {
    // The lowest prize, for one line, is 5 stakes. It must be worth at least as much as a spin.
    constexpr std::int64_t kStake = 20'000, kFirstLine = 5;
    return std::max(player.ScaleCoins(kStake), player.MinimumGift() / kFirstLine);
  }

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), rng_(host.seed) {}

  // Puts a new card into the inbox, and returns the card's ID.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins);

  // Returns the player's card with this ID; null: there is no such card, or it has been paid.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const { return Numbered(number).Known(player); }
  void Keep(const Player& player, std::int32_t number, const Card& card) { Numbered(number).Keep(player, card); }
  void End(const Player& player, std::int32_t number);

  // Removes expired cards, and raises the prizes of the others if the player now bets more. Cards that the player has
  // begun, or has bought spins for, expire 30 days from now.
  void Review(const Player& player);

  // Adds the cards to the data of the level rush. If the rush has no tasks, also adds a task, as the game ignores a
  // rush without tasks.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const;
  void Tell(const Player& player);

 private:
  static constexpr std::int32_t kDay = 86'400, kKeptNew = 7 * kDay, kKeptBegun = 30 * kDay;
  PlayerRecord<Card> Numbered(std::int32_t number) const {
    return {host_.players, "bingo card " + std::to_string(number)};
  }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  // Lists all cards, and has the ID of the newest one.
  const PlayerRecord<PlatEvent::UserNewLevelRushInfo> list_{host_.players, "bingo cards"};
  Activities activities_;
  Rng rng_;
};
