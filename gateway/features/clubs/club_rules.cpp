#include "gateway/features/clubs/club_rules.h"

#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/road.msg.h"

using namespace PlatEvent;

std::vector<msg::Sub<LeagueRankInfo>> ClubWorld::Standings(const PlatEvent::ClubInfo& club, std::int64_t now) {
  const std::int64_t season = SeasonAt(now), seconds = now - EndOf(season - 1);
  std::vector<msg::Sub<LeagueRankInfo>> clubs;
  clubs.push_back(LeagueRankInfo{
      .clubID = *club.clubID,
      .name = *club.name,
      .icon = *club.icon,
      .score = *club.curPoint,
      .online = std::int32_t(std::ranges::count(club.memList, 1, [](const auto& each) { return int(*each->online); })),
      .total = std::int32_t(club.memList.size())});
  for (int i = 0; i + 1 < kLeagueClubs; ++i) {
    const std::int32_t total = 10 + (i * 3 + club.leagueLv) % 14;
    clubs.push_back(LeagueRankInfo{.clubID = 2'000 + club.leagueLv * 100 + i,
                                   .name = RivalName(club.leagueLv, i),
                                   .icon = (i * 7 + club.leagueLv) % 31,
                                   .score = RivalPoints(season, club.leagueLv, i, seconds),
                                   .online = total / 4,
                                   .total = total});
  }
  std::ranges::stable_sort(clubs, std::greater(), [](const auto& each) { return *each->score; });
  return clubs;
}
std::vector<msg::Sub<UserRankPointsInfo>> ClubWorld::MemberStandings(const PlatEvent::ClubInfo& club) {
  std::vector<msg::Sub<UserRankPointsInfo>> members;
  for (const auto& member : club.memList)
    members.push_back(UserRankPointsInfo{.userID = *member->userID,
                                         .score = *member->point,
                                         .nickName = *member->nickName,
                                         .picUrl = *member->picUrl,
                                         .picUrl2 = *member->picUrl2,
                                         .frame = *member->frame,
                                         .level = *member->level});
  std::ranges::stable_sort(members, std::greater(), [](const auto& each) { return *each->score; });
  return members;
}
std::vector<msg::Sub<GoodsCfg>> ClubWorld::LeagueGoods(std::int32_t tier, std::int32_t rank) {
  std::vector<msg::Sub<GoodsCfg>> goods;
  if (rank > 10) return goods;
  goods.push_back(GoodsLists::Diamonds(5 * tier * (rank == 1 ? 4 : rank <= 3 ? 2 : 1)));
  if (rank <= 3) goods.push_back(GoodsLists::Stamps(0, rank == 1 ? 4 : 2));
  return goods;
}
std::vector<msg::Sub<GoodsCfg>> ClubWorld::PassGoods(std::int32_t grade, std::int64_t worth) {
  std::vector<msg::Sub<GoodsCfg>> goods = {GoodsLists::Coins(worth * kPassCoins[grade - 1])};
  if (kPassStamps[grade - 1] > 0) goods.push_back(GoodsLists::Stamps(0, kPassStamps[grade - 1]));
  return goods;
}
Rsp_GetPlatInfo ClubWorld::ClubConfig(std::int64_t worth) {
  PlatEvent::ClubCfg cfg{.createCost = kCost,
                         .vipUnlock = kRoyalTier,
                         .leagueCfg = LeagueCfg{.rankNum = kLeagueClubs, .lowScore = 100, .isOn = 1}};
  for (std::int32_t level = 1; level <= kLevels; ++level)
    cfg.levelCfgs.push_back(
        ClubLevelCfg{.level = level, .point = PointsForLevel(level), .maxNum = MaxMembers(level), .addNum = 2});
  cfg.limitLevel = {kUnlockLevel, 20, 50, 100, 500};
  cfg.limitVip = {0, 1, 2, 3, 4, 5};
  cfg.kickDay = {14, 30, -1};
  cfg.helpCfg.push_back(ClubHelpCfg{.itemType = 0, .needs = kHelpersNeeded, .dayLimit = kRequestsPerDay});
  cfg.helpCfg.push_back(ClubHelpCfg{.itemType = 1, .needs = 1, .dayLimit = kRequestsPerDay});
  for (std::int32_t tier = 1; tier <= kTiers; ++tier) {
    ClubPassSectionCfg section{.section = tier, .keyPoint = 10'000 + 5'000 * tier};
    for (std::int32_t i = 0; i < std::ssize(kPassPoints); ++i) {
      ClubPassLevelCfg step{.gradeLv = i + 1, .point = kPassPoints[i]};
      step.awards = PassGoods(i + 1, worth);
      section.passLvCfgs.push_back(std::move(step));
    }
    cfg.sectionCfgs.push_back(std::move(section));
    LeagueRankCfg league{
        .level = tier, .up = tier == kTiers ? 0 : kPromoted, .down = tier == 1 ? kLeagueClubs : kLastSafeRank};
    for (const std::int32_t rank : {1, 3, 10}) {
      RankAwardCfg award{.rank = rank};
      award.goods = LeagueGoods(tier, rank);
      league.awardCfg.push_back(std::move(award));
    }
    cfg.leagueCfg->leagueRankCfgs.push_back(std::move(league));
  }
  Rsp_GetPlatInfo told;
  told.cfg = PlatCommonCfg{};
  told.cfg->clubCfg = std::move(cfg);
  told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kPlugin, .needLv = kUnlockLevel});
  return told;
}
