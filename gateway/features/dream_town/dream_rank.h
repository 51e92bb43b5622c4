#pragma once
// The ranking of the dream town. The player competes with a hundred invented players.

#include <algorithm>

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "gateway/players.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankDreamTownCfg;
}

class DreamRank {
 public:
  static constexpr std::int32_t kType = 103, kOthers = 100;
  static constexpr std::int64_t kSeasonLength = 28 * kDayMillis;
  struct Season {
    std::int64_t start = 0, end = 0;  // Unix times in milliseconds
  };

  static PlatEvent::RankDreamTownCfg Config(std::int64_t worth);
  static std::int64_t PrizeOf(std::int64_t place);  // coins for this place, if the player bets the minimum

  // The player's place in the ranking, from 1; 0: the player has no points yet.
  static std::int32_t PlaceOf(std::int64_t points, const Season& season, std::int64_t now);
  static std::int64_t PointsFor(std::int32_t place, const Season& season, std::int64_t now);

  // The ranking as sent to the game. The player's own entry comes again at the end of the list.
  static PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t points, const Season& season,
                                         std::int64_t now);

 private:
  struct Band {
    std::int32_t from, to;
    std::int64_t coins;
  };
  static constexpr Band kBands[] = {{1, 1, 10'000'000},  {2, 2, 6'000'000},  {3, 3, 4'000'000},  {4, 10, 2'000'000},
                                    {11, 50, 1'000'000}, {51, 100, 400'000}, {101, 101, 300'000}};
  static constexpr std::int64_t kFirstOther = 920'000;  // ID of the first invented player
  static constexpr std::int32_t kFirstPicture = 9, kPictures = 12;

  // The points of an invented player. `other`: the player's index; the first one has the most points.
  static std::int64_t PointsOf(std::int32_t other, const Season& season, std::int64_t now);
  static std::string NameOf(std::int32_t other);
};
