#include "gateway/features/holiday/holiday_rank.h"

#include "gateway/features/goods_lists.h"
#include "gateway/features/neighbours.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"

using namespace PlatEvent;

namespace {

struct Band {
  std::int32_t first, last;  // first and last place that win this prize; `last` is 0 if there is no limit
  std::int64_t coins;
  std::int32_t diamonds;
};
constexpr Band kBands[] = {{1, 1, 20'000'000, 500}, {2, 2, 12'000'000, 300}, {3, 3, 8'000'000, 200},
                           {4, 10, 3'000'000, 80},  {11, 50, 1'000'000, 20}, {51, 100, 500'000, 10},
                           {101, 0, 300'000, 5}};

// Invented players. Their points grow until the end of the holiday. The best players' points grow fastest.
constexpr std::int32_t kOtherPlayers = 120, kShownPlayers = 100;
std::int64_t PointsOf(std::int32_t other, const Holidays::Dates& holiday, std::int64_t now) {
  constexpr std::int64_t kBest = 4'000;
  const std::int64_t passed = std::clamp<std::int64_t>(now - holiday.start, 0, holiday.end - holiday.start);
  const std::int64_t left = kOtherPlayers - other;
  return 1 + kBest * left * left / (kOtherPlayers * kOtherPlayers) * passed /
                 std::max<std::int64_t>(1, holiday.end - holiday.start);
}
}  // namespace

RankHolidayCfg HolidayRank::Config(std::int64_t worth) {
  RankHolidayCfg config;
  for (const Band& band : kBands) {
    RankHolidayPointsCfg row;
    row.rankLimit.push_back(band.first);
    if (band.last > band.first) row.rankLimit.push_back(band.last);
    row.reward.push_back(GoodsLists::Coins(worth * band.coins));
    row.reward.push_back(GoodsLists::Diamonds(band.diamonds));
    config.pointsCfg.push_back(std::move(row));
  }
  return config;
}

std::int64_t HolidayRank::Points(const UserHolidayData& data) {
  constexpr std::int64_t kForGoldMarble = 5;
  return data.passInfo->exp + kForGoldMarble * data.cumGoldMarble;
}

std::int32_t HolidayRank::PlaceOf(std::int64_t points, const Holidays::Dates& holiday, std::int64_t now) {
  std::int32_t place = 1;
  for (std::int32_t other = 0; other < kOtherPlayers; ++other) place += PointsOf(other, holiday, now) >= points;
  return place;
}

Rsp_GetRankList HolidayRank::List(const Player& player, std::int64_t points, const Holidays::Dates& holiday,
                                  std::int64_t now) {
  const auto own = [&] {
    return UserRankPointsInfo{.userID = player.userID,
                              .score = points,
                              .nickName = player.nickName,
                              .picUrl = player.picUrl,
                              .picUrl2 = player.picUrl2,
                              .frame = std::int32_t(player.frame),
                              .rank = PlaceOf(points, holiday, now)};
  };
  Rsp_GetRankList answer{.rankType = kType, .deadLine = holiday.end};
  answer.userRankInfo = own();
  const std::int32_t place = points > 0 ? *answer.userRankInfo->rank : kShownPlayers + 1;
  for (std::int32_t other = 0; std::ssize(answer.rankInfoList) < kShownPlayers; ++other) {
    if (std::ssize(answer.rankInfoList) + 1 == place) answer.rankInfoList.push_back(own());
    const int who = other % Neighbours::kCount;
    const std::string name = std::string(Neighbours::kNames[who]) + ' ' + char('A' + other / Neighbours::kCount) + '.';
    answer.rankInfoList.push_back(UserRankPointsInfo{.userID = Neighbours::kFirstID + 100 + other,
                                                     .score = PointsOf(other, holiday, now),
                                                     .nickName = name,
                                                     .picUrl = Neighbours::Picture(who),
                                                     .picUrl2 = "1",
                                                     .frame = 0,
                                                     .rank = std::int32_t(std::ssize(answer.rankInfoList)) + 1});
  }
  answer.rankInfoList.push_back(own());
  return answer;
}

RewardInfo HolidayRank::PrizeOf(std::int32_t place, std::int64_t worth) {
  for (const Band& band : kBands)
    if (place >= band.first && (place <= band.last || band.last == 0))
      return {.coin = worth * band.coins, .gold = band.diamonds};
  return {};
}
