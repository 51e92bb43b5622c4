#pragma once
// The bingo cards that a player has. Each waits in his inbox until it has been played to its end, and is paid then.
// The game reads of them in the activity that a level rush is, so that one always stands there.

#include "gateway/features/activities.h"
#include "gateway/play/chance.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // so many times its stake a full card pays

  // That a rush's card is dealt for.
  static std::int64_t StakeFor(const Player& player) {
    constexpr std::int64_t kStake = 20'000, kFirstLine = 5;  // stakes that it pays, which are no less than a spin
    return std::max(player.SpinsOf(kStake), player.LeastGift() / kFirstLine);
  }

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), chance_(host.seed) {}

  // A new one in his inbox; its number.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins);

  // None when it has been paid, or never was his.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const { return Numbered(number).Known(player); }
  void Keep(const Player& player, std::int32_t number, const Card& card) { Numbered(number).Keep(player, card); }
  void End(const Player& player, std::int32_t number);

  // New ones can run out of time. One that he has begun, or bought spins for, stays until it is paid. All follow his
  // bets.
  void Review(const Player& player);

  // Puts them into what he is told of his rush. Without any level to reach the game doesn't read it.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const;
  void Tell(const Player& player);

 private:
  static constexpr std::int32_t kDay = 86'400, kKeptNew = 7 * kDay, kKeptBegun = 30 * kDay;
  Kept<Card> Numbered(std::int32_t number) const { return {host_.players, "bingo card " + std::to_string(number)}; }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  const FeatureHost host_;
  const Kept<PlatEvent::UserNewLevelRushInfo> list_{host_.players, "bingo cards"};  // and the latest number
  Activities activities_;
  Chance chance_;
};
