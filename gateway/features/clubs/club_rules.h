#pragma once
// Rules of clubs: their configuration for the client, and the rankings of clubs and members.

#include "base/time_units.h"
#include "gateway/features/clubs/club_world.h"
#include "gateway/features/goods_lists.h"
#include "protocol/Rank.msg.h"

namespace PlatEvent {
struct Rsp_GetPlatInfo;
}

namespace ClubWorld {

using namespace PlatEvent;

constexpr std::int32_t kUnlockLevel = 18, kPlugin = 10, kCost = 50;
// The first 3 clubs of a tier move up to the next tier. Clubs after place 12 move down.
constexpr std::int32_t kPromoted = 3, kLastSafeRank = 12;
constexpr std::int32_t kHelpersNeeded = 5, kRequestsPerDay = 3;
// VIP tier from which players may ask their club for royal stamps, which are rarer
constexpr std::int32_t kRoyalTier = 2;
constexpr std::int64_t kRoyalPause = kWeekSeconds;  // seconds between two requests for royal stamps
constexpr std::int32_t kPassPoints[] = {0, 100, 300, 600, 1'000, 2'000};
constexpr std::int64_t kPassCoins[] = {300'000, 450'000, 600'000, 1'000'000, 2'000'000, 5'000'000};
constexpr std::int32_t kPassStamps[] = {0, 0, 0, 2, 3, 5};

inline std::int64_t PointsForLevel(std::int32_t level) { return 1'000 * level; }

// Rankings of the clubs and of a club's members, best first.
std::vector<msg::Sub<LeagueRankInfo>> Standings(const PlatEvent::ClubInfo& club, std::int64_t now);
std::vector<msg::Sub<UserRankPointsInfo>> MemberStandings(const PlatEvent::ClubInfo& club);
std::vector<msg::Sub<GoodsCfg>> LeagueGoods(std::int32_t tier, std::int32_t rank);
// `grade`: step of the pass, counted from 1
std::vector<msg::Sub<GoodsCfg>> PassGoods(std::int32_t grade, std::int64_t worth);

// --- Configuration for the client ---

Rsp_GetPlatInfo ClubConfig(std::int64_t worth);

}  // namespace ClubWorld
