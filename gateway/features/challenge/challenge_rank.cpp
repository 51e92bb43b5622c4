#include "gateway/features/challenge/challenge_rank.h"

#include <algorithm>
#include <sstream>

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"

using namespace PlatEvent;

RankChallengeCfg ChallengeRank::Config(std::int64_t worth) {
  constexpr std::int32_t kDays = 7;
  RankChallengeCfg config;
  for (std::int32_t tier = 1; tier <= kTiers; ++tier) {
    RankChallengeRewardCfg rewards{.rankDan = tier};
    for (std::int32_t day = 1; day <= kDays; ++day) {
      RankChallengeDayRewardCfg row{.day = day};
      for (std::int32_t place = 1; place <= kPaidPlaces; ++place) {
        RankChallengePointRewardCfg reward{.rank = place};
        reward.goods = PrizesOf(tier, place, worth);
        row.pointReward.push_back(std::move(reward));
      }
      rewards.dayReward.push_back(std::move(row));
    }
    config.pointsReward.push_back(std::move(rewards));
    config.rankUpDown.push_back(RankChallengeDanUpDown{
        .dan = tier, .up = tier < kTiers ? kRisingPlaces : -1, .down = tier > 1 ? kLastSafePlace : -1});
  }
  return config;
}
UserRankDataInfo ChallengeRank::Of(const Player& player, std::int64_t end) const {
  constexpr std::int64_t kDays = 7;
  const Standing standing = Load(player);
  const std::int64_t left = (end - Now() + kDaySeconds - 1) / kDaySeconds;
  UserRankDataInfo told{.challengeRankDay = std::int32_t(std::clamp<std::int64_t>(kDays + 1 - left, 1, 7)),
                        .challengeRankDan = std::int32_t(standing.tier)};
  if (standing.place > 0) told.rankRewardType.push_back(kType);
  return told;
}
Rsp_GetRankList ChallengeRank::List(const Player& player, std::int64_t end, std::int64_t tokens) const {
  Rsp_GetRankList answer{.rankType = kType, .deadLine = end * 1000};
  std::vector<msg::Sub<UserRankPointsInfo>> all;
  for (std::int32_t i = 0; i < std::ssize(kNames); ++i)
    all.push_back(UserRankPointsInfo{.userID = kFirstOther + i,
                                     .score = ScoreOf(i, end, Now()),
                                     .nickName = kNames[i],
                                     .picUrl = std::to_string(kFirstPicture + i % kPictures),
                                     .picUrl2 = "1",
                                     .frame = 0});
  if (tokens > 0)
    all.push_back(UserRankPointsInfo{.userID = player.userID,
                                     .score = tokens,
                                     .nickName = player.nickName,
                                     .picUrl = player.picUrl,
                                     .picUrl2 = player.picUrl2,
                                     .frame = std::int32_t(player.frame)});
  std::ranges::stable_sort(all, std::greater(), [](const auto& entry) { return *entry->score; });
  for (std::size_t i = 0; i < all.size(); ++i) {
    all[i]->rank = std::int32_t(i + 1);
    if (all[i]->userID == player.userID) answer.userRankInfo = all[i];
    answer.rankInfoList.push_back(all[i]);
  }
  return answer;
}
void ChallengeRank::Settle(const Player& player, std::int64_t end, std::int64_t tokens, std::int64_t worth) const {
  if (tokens <= 0) return;
  Standing standing = Load(player);
  standing.worth = worth;
  standing.place = 1;
  for (std::int32_t i = 0; i < std::ssize(kNames); ++i) standing.place += ScoreOf(i, end, end) >= tokens;
  standing.last = standing.tier;
  if (standing.place <= kRisingPlaces) standing.tier = std::min<std::int64_t>(standing.tier + 1, kTiers);
  if (standing.place > kLastSafePlace) standing.tier = std::max<std::int64_t>(standing.tier - 1, 1);
  Keep(player, standing);
}
Rsp_CollectRankReward ChallengeRank::Collect(Player& player, std::int64_t end) const {
  Standing standing = Load(player);
  Rsp_CollectRankReward answer{.rankType = kType};
  if (standing.place > 0) {
    RewardInfo reward;
    if (standing.place <= kPaidPlaces)
      for (const auto& prize : PrizesOf(int(standing.last), int(standing.place), standing.worth)) AddTo(reward, *prize);
    host_.goods.Give(player, reward);
    answer.reward = std::move(reward);
    answer.otherMsg = msg::Serialize(ChallengeRankEnd{.rank = std::int32_t(standing.place),
                                                      .lastDan = std::int32_t(standing.last),
                                                      .curDan = std::int32_t(standing.tier)});
    standing.place = 0;
    Keep(player, standing);
  }
  answer.userRankRewardInfo = Of(player, end);
  return answer;
}
// Returns the prizes for a place. The first three places get more than coins.
std::vector<msg::Sub<GoodsCfg>> ChallengeRank::PrizesOf(int tier, int place, std::int64_t worth) {
  constexpr std::int64_t kBasePrize = 300'000, kTierPrize = 300'000, kDiamonds = 20;
  constexpr int kMedalPlaces = 3;
  std::vector<msg::Sub<GoodsCfg>> prizes{GoodsLists::Coins(worth * (kBasePrize + kTierPrize * tier / place))};
  if (place > kMedalPlaces) return prizes;
  prizes.push_back(GoodsLists::Diamonds(kDiamonds * (kMedalPlaces + 1 - place)));
  prizes.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, std::chrono::minutes(30) * (kMedalPlaces + 1 - place)));
  return prizes;
}
std::int64_t ChallengeRank::ScoreOf(std::int32_t other, std::int64_t end, std::int64_t now) {
  const std::int64_t pace = 15 + (other * 37 + end / kWeekSeconds * 13) % 19 * 18;
  return 1 + pace * std::clamp<std::int64_t>(now - (end - kWeekSeconds), 0, kWeekSeconds) / kWeekSeconds;
}
ChallengeRank::Standing ChallengeRank::Load(const Player& player) const {
  Standing standing;
  std::istringstream kept(host_.players.LoadValue(player.userID, kNote));
  if (Standing read; kept >> read.tier >> read.last >> read.place) standing = read;
  if (std::int64_t worth = 0; kept >> worth) standing.worth = worth;
  return standing;
}
void ChallengeRank::Keep(const Player& player, const Standing& standing) const {
  std::ostringstream text;
  text << standing.tier << ' ' << standing.last << ' ' << standing.place << ' ' << standing.worth;
  host_.players.SaveValue(player.userID, kNote, text.str());
}
