#pragma once
// Who has most points in a holiday: those of the pass, and more for gold marbles.

#include "gateway/features/holiday/holidays.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankHolidayCfg;
}

namespace HolidayRank {

inline constexpr std::int32_t kType = 108;

PlatEvent::RankHolidayCfg Config(std::int64_t worth);
std::int64_t Points(const PlatEvent::UserHolidayData& his);
std::int32_t PlaceOf(std::int64_t points, const Holidays::Dates& holiday, std::int64_t now);
PlatEvent::RewardInfo PrizeOf(std::int32_t place, std::int64_t worth);
// The best ones, and his own entry behind them once more.
PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t points, const Holidays::Dates& holiday,
                                std::int64_t now);

}  // namespace HolidayRank
