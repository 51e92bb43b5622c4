#pragma once
// Who has most stars in a season of the journey.

#include "gateway/players.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankIslandPointCfg;
}

namespace QuestRank {

inline constexpr std::int32_t kType = 102;

// Its pool is worth so many times that of a beginner.
PlatEvent::RankIslandPointCfg Config(std::int64_t worth);
PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t stars, std::int64_t end, std::int64_t worth);
// With what his place has won.
PlatEvent::Rsp_RankCommonEnd ResultOf(const Player& player, std::int64_t stars, std::int64_t worth);
std::int32_t StarsFor(std::int32_t place);  // so many lead there

}  // namespace QuestRank
