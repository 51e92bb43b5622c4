#pragma once
// The dream town's best players: a hundred of them, who build all season long.

#include <algorithm>

#include "gateway/features/goods_lists.h"
#include "gateway/players.h"
#include "protocol/PlatData.msg.h"
#include "protocol/Rank.msg.h"

class DreamRank {
 public:
  static constexpr std::int32_t kType = 103, kOthers = 100;
  static constexpr std::int64_t kLength = 28 * 86'400'000LL;  // of a season
  struct Season {
    std::int64_t start = 0, end = 0;  // in milliseconds
  };

  static PlatEvent::RankDreamTownCfg Config() {
    PlatEvent::RankDreamTownCfg config;
    for (const Band& band : kBands) {
      PlatEvent::RankDreamTownPointsCfg row;
      row.rankLimit.push_back(band.from);
      if (band.to > band.from) row.rankLimit.push_back(band.to);
      row.reward.push_back(GoodsLists::Coins(band.coins));
      config.pointsCfg.push_back(std::move(row));
    }
    return config;
  }
  static std::int64_t PrizeOf(std::int64_t place) {
    std::int64_t coins = 0;
    for (const Band& band : kBands)
      if (place >= band.from) coins = band.coins;
    return coins;
  }

  // From 1 on; 0: without any point he has none.
  static std::int32_t PlaceOf(std::int64_t points, const Season& season, std::int64_t now) {
    if (points <= 0) return 0;
    std::int32_t place = 1;
    for (std::int32_t other = 0; other < kOthers; ++other) place += PointsOf(other, season, now) > points;
    return place;
  }
  static std::int64_t PointsFor(std::int32_t place, const Season& season, std::int64_t now) {
    return PointsOf(std::clamp(place, 1, kOthers) - 1, season, now) + 1;
  }

  // His own entry stands at the end, also when he is among the others.
  static PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t points, const Season& season,
                                         std::int64_t now) {
    const std::int32_t place = PlaceOf(points, season, now);
    const PlatEvent::UserRankPointsInfo own{.userID = player.userID,
                                            .score = points,
                                            .nickName = player.nickName,
                                            .picUrl = player.picUrl,
                                            .picUrl2 = player.picUrl2,
                                            .frame = std::int32_t(player.frame),
                                            .rank = place};
    PlatEvent::Rsp_GetRankList answer{.rankType = kType, .deadLine = season.end};
    for (std::int32_t other = 0; other < kOthers; ++other) {
      if (other + 1 == place) answer.rankInfoList.push_back(msg::Clone(own));
      answer.rankInfoList.push_back(
          PlatEvent::UserRankPointsInfo{.userID = kFirstOther + other,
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

 private:
  struct Band {
    std::int32_t from, to;
    std::int64_t coins;
  };
  static constexpr Band kBands[] = {{1, 1, 10'000'000},  {2, 2, 6'000'000},  {3, 3, 4'000'000},  {4, 10, 2'000'000},
                                    {11, 50, 1'000'000}, {51, 100, 400'000}, {101, 101, 100'000}};
  static constexpr std::int64_t kFirstOther = 920'000;  // players that are invented
  static constexpr std::int32_t kFirstPicture = 9, kPictures = 12;

  // The first of them has most, and all have some from the first day on.
  static std::int64_t PointsOf(std::int32_t other, const Season& season, std::int64_t now) {
    const std::int64_t atEnd = 4 * (kOthers - other) + (kOthers - other) * (kOthers - other) / 50;
    const std::int64_t played = std::clamp<std::int64_t>(std::min(now, season.end) - season.start, 0, kLength);
    return (kOthers - other) / 10 + atEnd * played / kLength;
  }
  static std::string NameOf(std::int32_t other) {
    static constexpr const char* kNames[] = {"Ada",  "Boris", "Carla", "Dylan", "Elsa",  "Fritz", "Gina",
                                             "Hans", "Ines",  "Jonas", "Karin", "Louis", "Mona",  "Niels",
                                             "Olga", "Pablo", "Quinn", "Rosa",  "Simon", "Tessa"};
    constexpr int kStep = 7;  // so that neighbours have different names
    return std::string(kNames[std::size_t(other * kStep) % std::size(kNames)]) + " " +
           std::string(1, char('A' + other / int(std::size(kNames)))) + ".";
  }
};
