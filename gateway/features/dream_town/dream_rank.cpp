#include "gateway/features/dream_town/dream_rank.h"

#include <algorithm>

#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"

using namespace PlatEvent;

RankDreamTownCfg DreamRank::Config(std::int64_t worth) {
  RankDreamTownCfg config;
  for (const Band& band : kBands) {
    RankDreamTownPointsCfg row;
    row.rankLimit.push_back(band.from);
    if (band.to > band.from) row.rankLimit.push_back(band.to);
    row.reward.push_back(GoodsLists::Coins(worth * band.coins));
    config.pointsCfg.push_back(std::move(row));
  }
  return config;
}
std::int64_t DreamRank::PrizeOf(std::int64_t place) {
  std::int64_t coins = 0;
  for (const Band& band : kBands)
    if (place >= band.from) coins = band.coins;
  return coins;
}
std::int32_t DreamRank::PlaceOf(std::int64_t points, const Season& season, std::int64_t now) {
  if (points <= 0) return 0;
  std::int32_t place = 1;
  for (std::int32_t other = 0; other < kOthers; ++other) place += PointsOf(other, season, now) > points;
  return place;
}
std::int64_t DreamRank::PointsFor(std::int32_t place, const Season& season, std::int64_t now) {
  return PointsOf(std::clamp(place, 1, kOthers) - 1, season, now) + 1;
}
Rsp_GetRankList DreamRank::List(const Player& player, std::int64_t points, const Season& season, std::int64_t now) {
  const std::int32_t place = PlaceOf(points, season, now);
  const UserRankPointsInfo own{.userID = player.userID,
                               .score = points,
                               .nickName = player.nickName,
                               .picUrl = player.picUrl,
                               .picUrl2 = player.picUrl2,
                               .frame = std::int32_t(player.frame),
                               .rank = place};
  Rsp_GetRankList answer{.rankType = kType, .deadLine = season.end};
  for (std::int32_t other = 0; other < kOthers; ++other) {
    if (other + 1 == place) answer.rankInfoList.push_back(msg::Clone(own));
    answer.rankInfoList.push_back(UserRankPointsInfo{.userID = kFirstOther + other,
                                                     .score = PointsOf(other, season, now),
                                                     .nickName = NameOf(other),
                                                     .picUrl = std::to_string(kFirstPicture + other % kPictures),
                                                     .picUrl2 = "1",
                                                     .frame = 0,
                                                     .rank = other + 1 + (place > 0 && other + 1 >= place)});
  }
  if (place > kOthers) answer.rankInfoList.push_back(msg::Clone(own));
  answer.rankInfoList.push_back(msg::Clone(own));
  answer.userRankInfo = msg::Clone(own);
  return answer;
}
std::int64_t DreamRank::PointsOf(std::int32_t other, const Season& season, std::int64_t now) {
  const std::int64_t atEnd = 4 * (kOthers - other) + (kOthers - other) * (kOthers - other) / 50;
  const std::int64_t played = std::clamp<std::int64_t>(std::min(now, season.end) - season.start, 0, kSeasonLength);
  return (kOthers - other) / 10 + atEnd * played / kSeasonLength;
}
std::string DreamRank::NameOf(std::int32_t other) {
  static constexpr const char* kNames[] = {"Ada",  "Boris", "Carla", "Dylan", "Elsa",  "Fritz", "Gina",
                                           "Hans", "Ines",  "Jonas", "Karin", "Louis", "Mona",  "Niels",
                                           "Olga", "Pablo", "Quinn", "Rosa",  "Simon", "Tessa"};
  constexpr int kStep = 7;  // players next to each other must get different names
  return std::string(kNames[std::size_t(other * kStep) % std::size(kNames)]) + " " +
         std::string(1, char('A' + other / int(std::size(kNames)))) + ".";
}
