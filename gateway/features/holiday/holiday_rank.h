#pragma once
// The ranking of a holiday, by points. Players have the points of their pass, and five for each gold marble.

#include "gateway/features/holiday/holidays.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankHolidayCfg;
}

namespace HolidayRank {

inline constexpr std::int32_t kType = 108;

PlatEvent::RankHolidayCfg Config(std::int64_t worth);
std::int64_t Points(const PlatEvent::UserHolidayData& data);
std::int32_t PlaceOf(std::int64_t points, const Holidays::Dates& holiday, std::int64_t now);
PlatEvent::RewardInfo PrizeOf(std::int32_t place, std::int64_t worth);
// Returns the best players. The last entry is always the player's own, even if the player is among the best.
PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t points, const Holidays::Dates& holiday,
                                std::int64_t now);

}  // namespace HolidayRank
