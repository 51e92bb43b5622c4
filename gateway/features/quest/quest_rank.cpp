#include "gateway/features/quest/quest_rank.h"

#include "gateway/features/goods_lists.h"
#include "gateway/store.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr std::int64_t kPool = 60'000'000, kFirstOther = 910'000;
// Stars and pictures of the other players in the ranking, who are invented.
constexpr std::int32_t kBestStars = 90, kStarStep = 6, kFirstPicture = 10;
constexpr const char* kNames[] = {"Marco", "Ines", "Olaf", "Priya", "Quentin", "Rosa", "Sven",
                                  "Talia", "Umar", "Vera", "Wim",   "Xenia",   "Yuki", "Zora"};

}  // namespace

std::int32_t QuestRank::StarsFor(std::int32_t place) { return kBestStars + 1 - (place - 1) * kStarStep; }

RankIslandPointCfg QuestRank::Config(std::int64_t worth) {
  RankIslandPointCfg cfg{.prizePool = kPool * worth};
  const struct {
    std::vector<std::int32_t> places;
    double percent;
    std::int32_t frame = 0;  // ID of the picture frame that these places win; 0: none
  } tiers[] = {{{1}, 10, 40'011}, {{2}, 6, 40'010}, {{3}, 4, 40'009}, {{4, 10}, 1}, {{11, 20}, 0.5}};
  for (const auto& tier : tiers) {
    RankIslandPointRewardCfg row{.bonusPool = tier.percent};
    row.rank = tier.places;
    if (tier.frame > 0) row.goods.push_back(GoodsLists::Look(tier.frame, 14 * 24h));
    cfg.pointsReward.push_back(std::move(row));
  }
  return cfg;
}

Rsp_GetRankList QuestRank::List(const Player& player, std::int64_t stars, std::int64_t end, std::int64_t worth) {
  std::vector<msg::Sub<UserRankPointsInfo>> all;
  for (std::int32_t i = 0; i < std::ssize(kNames); ++i)
    all.push_back(UserRankPointsInfo{.userID = kFirstOther + i,
                                     .score = kBestStars - i * kStarStep,
                                     .nickName = kNames[i],
                                     .picUrl = std::to_string(kFirstPicture + i),
                                     .picUrl2 = "1"});
  const msg::Sub<UserRankPointsInfo> own = UserRankPointsInfo{.userID = player.userID,
                                                              .score = stars,
                                                              .nickName = player.nickName,
                                                              .picUrl = player.picUrl,
                                                              .picUrl2 = player.picUrl2,
                                                              .frame = std::int32_t(player.frame),
                                                              .rank = 0};
  if (stars > 0) {  // without stars, the player has no place
    all.push_back(own);
    std::ranges::stable_sort(all, std::greater<>(), [](const auto& each) { return std::int64_t(*each->score); });
    const auto place = std::ranges::find(all, own.get(), [](const auto& each) { return each.get(); });
    // only the player's entry needs a number: the game numbers all others itself
    own->rank = std::int32_t(place - all.begin()) + 1;
  }
  all.push_back(own);  // the game expects the player's own entry once more at the end
  Rsp_GetRankList list{.rankType = kType,
                       .deadLine = end * 1000,
                       .attachMsg = msg::Serialize(RankIslandAttachMsg{.coin = kPool * worth})};
  list.rankInfoList = std::move(all);
  list.userRankInfo = own;
  return list;
}

Rsp_RankCommonEnd QuestRank::ResultOf(const Player& player, std::int64_t stars, std::int64_t worth) {
  const Rsp_GetRankList last = List(player, stars, 0, worth);
  const std::int32_t place = last.userRankInfo->rank;
  Rsp_RankCommonEnd end{
      .rankType = kType, .rank = place, .attachMsg = msg::Serialize(RankIslandAttachMsg{.coin = kPool * worth})};
  end.lastRankInfo = last.rankInfoList;
  end.lastRankInfo.pop_back();
  const RankIslandPointCfg rewards = Config(worth);
  for (const auto& tier : rewards.pointsReward)
    if (place >= tier->rank.front() && place <= tier->rank.back()) {
      end.rankReward = RewardInfo{.coin = std::int64_t(double(kPool * worth) * tier->bonusPool / 100)};
      for (const auto& goods : tier->goods) AddTo(*end.rankReward, *goods);
    }
  return end;
}
