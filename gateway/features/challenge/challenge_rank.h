#pragma once
// The challenge's ranking, by the number of used tokens. Each week, the best players rise by a tier.

#include <algorithm>
#include <sstream>

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankChallengeCfg;
struct UserRankDataInfo;
}  // namespace PlatEvent

class ChallengeRank {
 public:
  // The best kRisingPlaces players of a week move up by a tier. Players after the place kLastSafePlace move down.
  static constexpr std::int32_t kType = 104, kTiers = 5, kRisingPlaces = 5, kLastSafePlace = 15;

  explicit ChallengeRank(const FeatureHost& host) : host_(host) {}

  static PlatEvent::RankChallengeCfg Config(std::int64_t worth);

  PlatEvent::UserRankDataInfo Of(const Player& player, std::int64_t end) const;

  // Returns the ranking. Players who haven't used any tokens aren't in the list.
  PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t end, std::int64_t tokens) const;

  // Saves the player's place at the end of a week. The prize is paid later.
  void Settle(const Player& player, std::int64_t end, std::int64_t tokens, std::int64_t worth) const;
  // Pays the last week's prize. If there is none, the reply has no reward.
  PlatEvent::Rsp_CollectRankReward Collect(Player& player, std::int64_t end) const;

 private:
  static constexpr std::int32_t kPaidPlaces = 10, kFirstPicture = 9, kPictures = 12;
  static constexpr std::int64_t kFirstOther = 910'000;  // ID of the first invented player
  static constexpr const char* kNames[] = {"Ada",  "Boris", "Carla", "Dylan", "Elsa",  "Fritz", "Gina",
                                           "Hans", "Ines",  "Jonas", "Karin", "Louis", "Mona",  "Niels",
                                           "Olga", "Pablo", "Quinn", "Rosa",  "Simon"};
  static constexpr const char* kNote = "challenge rank";  // name under which the player's `Standing` is saved

  static std::vector<msg::Sub<PlatEvent::GoodsCfg>> PrizesOf(int tier, int place, std::int64_t worth);
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  // Returns the score of an invented player, which grows until the end of the week.
  static std::int64_t ScoreOf(std::int32_t other, std::int64_t end, std::int64_t now);
  struct Standing {
    std::int64_t tier = 1, last = 1, place = 0, worth = 1;
  };
  Standing Load(const Player& player) const;
  void Keep(const Player& player, const Standing& standing) const;
  const FeatureHost host_;
};
