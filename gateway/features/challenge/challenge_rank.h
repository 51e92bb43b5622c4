#pragma once
// Who has used most tokens in a period. The player belongs to a tier, and goes up or down with each period's end.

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
  static constexpr std::int32_t kType = 104, kTiers = 5, kUp = 5, kDown = 15;  // places, from 0 on

  explicit ChallengeRank(const FeatureHost& host) : host_(host) {}

  static PlatEvent::RankChallengeCfg Config(std::int64_t worth);

  PlatEvent::UserRankDataInfo Of(const Player& player, std::int64_t end) const;

  // Without any token he is not in it.
  PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t end, std::int64_t tokens) const;

  // A period is over. What his place brings waits until he asks for it.
  void Settle(const Player& player, std::int64_t end, std::int64_t tokens, std::int64_t worth) const;
  // Nothing when none waits.
  PlatEvent::Rsp_CollectRankReward Collect(Player& player, std::int64_t end) const;

 private:
  static constexpr std::int32_t kPaid = 10, kFirstPicture = 9, kPictures = 12;
  static constexpr std::int64_t kFirstOther = 910'000;  // players that are invented
  static constexpr const char* kNames[] = {"Ada",  "Boris", "Carla", "Dylan", "Elsa",  "Fritz", "Gina",
                                           "Hans", "Ines",  "Jonas", "Karin", "Louis", "Mona",  "Niels",
                                           "Olga", "Pablo", "Quinn", "Rosa",  "Simon"};
  static constexpr const char* kNote = "challenge rank";  // a Standing

  static std::vector<msg::Sub<PlatEvent::GoodsCfg>> PrizesOf(int tier, int place, std::int64_t worth);
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  // They play all week, each at a pace of his own.
  static std::int64_t ScoreOf(std::int32_t other, std::int64_t end, std::int64_t now);
  struct Standing {
    std::int64_t tier = 1, last = 1, place = 0, worth = 1;
  };
  Standing Load(const Player& player) const;
  void Keep(const Player& player, const Standing& his) const;
  const FeatureHost host_;
};
