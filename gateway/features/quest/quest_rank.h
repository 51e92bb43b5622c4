#pragma once
// Who has most stars in a season of the journey.

#include "gateway/players.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankIslandPointCfg;
}

namespace QuestRank {

inline constexpr std::int32_t kType = 102;

PlatEvent::RankIslandPointCfg Config();
PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t stars, std::int64_t end);
PlatEvent::Rsp_RankCommonEnd ResultOf(const Player& player, std::int64_t stars);  // with what his place has won
std::int32_t StarsFor(std::int32_t place);                                        // so many lead there

}  // namespace QuestRank
