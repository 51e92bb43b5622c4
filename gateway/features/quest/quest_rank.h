#pragma once
// The ranking of the journey over islands. Players are ranked by the stars that they win in a season.

#include "gateway/players.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct RankIslandPointCfg;
}

namespace QuestRank {

inline constexpr std::int32_t kType = 102;

// Configuration of the prizes. `worth`: factor for the pool of coins that the best players share.
PlatEvent::RankIslandPointCfg Config(std::int64_t worth);
PlatEvent::Rsp_GetRankList List(const Player& player, std::int64_t stars, std::int64_t end, std::int64_t worth);
// The result of a season, with the reward for the player's place.
PlatEvent::Rsp_RankCommonEnd ResultOf(const Player& player, std::int64_t stars, std::int64_t worth);
std::int32_t StarsFor(std::int32_t place);  // number of stars with which a player reaches this place

}  // namespace QuestRank
