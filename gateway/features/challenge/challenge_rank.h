#pragma once
// The ranking of the challenge, by used tokens. At the end of a period, the best players rise by a tier, and the last
// ones fall.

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
  // At the end of a period, the first kRisingPlaces players rise by a tier, and all after kLastSafePlace fall.
  static constexpr std::int32_t kType = 104, kTiers = 5, kRisingPlaces = 5, kLastSafePlace = 15;

  explicit ChallengeRank(const FeatureHost& host) : host_(host) {}

  static PlatEvent::RankChallengeCfg Config(std::int64_t worth);

  PlatEvent::UserRankDataInfo Of(const Player& player, std::int64_t end) const;

  // Returns the ranking's entries. A player without used tokens isn't among them.
  PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t end, std::int64_t tokens) const;

  // Ends a period, and saves the player's place. The prize is paid when the game collects it.
  void Settle(const Player& player, std::int64_t end, std::int64_t tokens, std::int64_t worth) const;
  // Pays the prize of the last period. The reply has no reward if none is unclaimed.
  PlatEvent::Rsp_CollectRankReward Collect(Player& player, std::int64_t end) const;

 private:
  static constexpr std::int32_t kPaidPlaces = 10, kFirstPicture = 9, kPictures = 12;
  static constexpr std::int64_t kFirstOther = 910'000;  // ID of the first invented player
  static constexpr const char* kNames[] = {"Ada",  "Boris", "Carla", "Dylan", "Elsa",  "Fritz", "Gina",
                                           "Hans", "Ines",  "Jonas", "Karin", "Louis", "Mona",  "Niels",
                                           "Olga", "Pablo", "Quinn", "Rosa",  "Simon"};
  static constexpr const char* kNote = "challenge rank";  // name of the saved Standing

  static std::vector<msg::Sub<PlatEvent::GoodsCfg>> PrizesOf(int tier, int place, std::int64_t worth);
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  // The score of an invented player. It grows all week, for each player at a different pace.
  static std::int64_t ScoreOf(std::int32_t other, std::int64_t end, std::int64_t now);
  struct Standing {
    std::int64_t tier = 1, last = 1, place = 0, worth = 1;
  };
  Standing Load(const Player& player) const;
  void Keep(const Player& player, const Standing& standing) const;
  const FeatureHost host_;
};
