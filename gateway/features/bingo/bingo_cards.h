#pragma once
// The bingo cards that a player has. Each waits in his inbox until it has been played to its end, and is paid then.
// The game reads of them in the activity that a level rush is, so that one always stands there.

#include <random>

#include "gateway/features/activities.h"
#include "protocol/PlatData/levels.msg.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kRush = 9, kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // so many times its stake a full card pays

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), chance_(host.seed) {}

  // A new one in his inbox; its number.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins);

  // None when it has been paid, or never was his.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const;
  void Keep(const Player& player, std::int32_t number, const Card& card);
  void End(const Player& player, std::int32_t number);

  // New ones can run out of time. One that he has begun stays until it is paid.
  void DropOld(const Player& player);

  // Puts them into what he is told of his rush. Without any level to reach the game doesn't read it.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const;
  void Tell(const Player& player);

 private:
  static constexpr std::int32_t kDay = 86'400, kKeptNew = 7 * kDay, kKeptBegun = 30 * kDay;
  static constexpr const char* kNote = "bingo cards";  // the cards of a UserNewLevelRushInfo, and the latest number
  static std::string NoteOf(std::int32_t number) { return "bingo card " + std::to_string(number); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  msg::Sub<PlatEvent::UserNewLevelRushInfo> List(const Player& player) const;
  void KeepList(const Player& player, const PlatEvent::UserNewLevelRushInfo& list);

  const FeatureHost host_;
  Activities activities_;
  std::mt19937_64 chance_;
};
