#include "gateway/features/clubs/club_house.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace ClubWorld;

void ClubHouse::AddPoints(GatewayClient& client, Player& player, std::int64_t points) {
  const State state = Load(player);
  const auto self = Self(player, *state);
  if (!self) return;
  PlatEvent::ClubInfo& club = *state->clubInfo;
  self->point += points, club.curPoint += points, club.point += points;
  while (club.level < kLevels && club.point >= PointsForLevel(club.level))
    club.point -= PointsForLevel(club.level), club.level += 1;
  Save(player, *state);
  client.Send(Lobby(NOTIFY_CLUB_ADD_SCORE),
              Rsp_NotifyClubAddPoint{.addPoint = points, .point = *self->point, .clubCurPt = *club.curPoint});
  if (self->roleID != kOther || self->point < *std::rbegin(kPassPoints)) return;
  self->roleID = kAdmin;
  club.chats.push_back(NewMessage(*club.memList.front(), kText, "So many points! You are an admin now.", Now()));
  Save(player, *state);
  client.Send(Lobby(SYNC_CLUB_MEM), Rsp_SyncClubMem{.oper = kBindAdmin, .userID = player.userID});
  SendMessage(client, *club.chats.back(), true);
}

// Collects the points of spins. The club gets them once there are at least 50.
void ClubHouse::Count(GatewayClient& client, Player& player, const Seat&, std::int64_t bet) {
  constexpr std::int64_t kMinReported = 50, kMaxPoints = 10, kBetPerPoint = 200'000, kHundredths = 100;
  constexpr const char* kEarned = "club points";  // points not reported yet, in hundredths
  const double times = host_.players.vip(player).clubPoints;
  std::int64_t parts = host_.players.Number(player.userID, kEarned) +
                       std::llround(double(kHundredths * std::min(kMaxPoints, 2 + bet / kBetPerPoint)) * times);
  const std::int64_t whole = parts / kHundredths;
  if (whole >= kMinReported) parts %= kHundredths;
  host_.players.SaveValue(player.userID, kEarned, std::to_string(parts));
  if (whole >= kMinReported) AddPoints(client, player, whole);
}

Rsp_GetRankList ClubHouse::Ranking(Player& player, std::int32_t type) {
  const State state = Load(player);
  Rsp_GetRankList answer{.rankType = type};
  if (!state->clubInfo) return answer;
  if (type == kMemberRank) {
    answer.rankInfoList = MemberStandings(*state->clubInfo);
    // Leaves out members without points.
    std::erase_if(answer.rankInfoList, [](const auto& member) { return member->score == 0; });
    return answer;
  }
  LeagueRankMsg league;
  league.rankList = Standings(*state->clubInfo, Now());
  league.lastRankInfo = lastSeason_.Of(player)->lastRankInfo;
  answer.teamMsg = msg::Serialize(league);
  return answer;
}

static RewardInfo Sum(const std::vector<msg::Sub<GoodsCfg>>& goods) {
  RewardInfo all;
  for (const auto& each : goods) AddTo(all, *each);
  return all;
}

// Ends the season: saves its rewards, and begins the next season.
void ClubHouse::EndSeason(Player& player, Rsp_GetClubInfo& state) {
  PlatEvent::ClubInfo& club = *state.clubInfo;
  const std::int64_t end = std::min(Now(), *club.endTime);
  PlayUntil(player, state, end - 1);
  const auto clubs = Standings(club, end - 1);
  const auto members = MemberStandings(club);
  const std::int32_t tier = club.leagueLv;
  const std::int32_t rank = PlaceIn(clubs, [&](const auto& each) { return each->clubID == club.clubID; });
  const std::int32_t own = PlaceIn(members, [&](const auto& each) { return each->userID == player.userID; });
  const std::int64_t points = Self(player, state)->point;

  if (state.awardLv != 0) Mailbox(host_).SendLeft(player, "Club season", TakeAwards(player));
  Rsp_CollectClubPassAward awards;
  std::int32_t grade = 1;
  while (grade < std::ssize(kPassPoints) && points >= kPassPoints[grade]) ++grade;
  awards.award = ClubAward{.gradeLv = grade};
  awards.award->rewardInfo = Sum(PassGoods(grade, Worth(player)));
  awards.awardLeague = ClubAward{.gradeLv = tier, .rank = rank};
  awards.awardLeague->goodsCfg = LeagueGoods(tier, rank);
  awards.awardLeague->rewardInfo = Sum(awards.awardLeague->goodsCfg);
  const auto* const band = std::ranges::find_if(kMemberRanks, [own](std::int32_t last) { return own <= last; });
  const bool isPaid = band != std::end(kMemberRanks) && points > 0;
  awards.awardLeagueMem =
      ClubAward{.coins = isPaid ? Worth(player) * kMemberCoins[band - kMemberRanks] : 0, .rank = own};
  awards_.Keep(player, awards);
  state.awardLv = grade;

  LeagueRankMsg before;
  before.lastRankInfo = members;
  lastSeason_.Keep(player, before);
  LeagueHistoryInfo history{.season = *club.leagueSeason,
                            .startMill = (club.endTime - kSeasonSeconds) * 1000,
                            .endMill = end * 1000,
                            .leaLv = tier,
                            .rank = rank,
                            .point = *club.curPoint,
                            .championPt = *members.front()->score};
  history.champion = BaseHead{.userID = *members.front()->userID,
                              .nickName = *members.front()->nickName,
                              .picUrl = *members.front()->picUrl,
                              .picUrl2 = *members.front()->picUrl2,
                              .frame = *members.front()->frame};
  club.historyList.insert(club.historyList.begin(), std::move(history));
  club.highLeaLv = std::max(*club.highLeaLv, tier);
  club.highLeaRank = club.highLeaRank == 0 ? rank : std::min(*club.highLeaRank, rank);
  club.highLeaPt = std::max(*club.highLeaPt, *club.curPoint);

  if (rank <= kPromoted && tier < kTiers) club.leagueLv = tier + 1;
  if (rank > kLastSafeRank && tier > 1) club.leagueLv = tier - 1;
  club.section = *club.leagueLv;
  for (const auto& member : club.memList) member->point = 0;
  club.curPoint = 0;
  const std::int32_t season = club.leagueSeason;
  SeasonWorth(host_, kWorth).End(player);
  BeginSeason(player, club);
  club.leagueSeason = season + 1;
  UpdateClub(player, state);
  Save(player, state);
}

RewardInfo ClubHouse::TakeAwards(const Player& player) const {
  const auto awards = awards_.Known(player);
  awards_.Forget(player);
  if (!awards) return {};
  RewardInfo all{.coin = *awards->awardLeagueMem->coins};
  for (const auto& award : {awards->award, awards->awardLeague})
    for (const auto& goods : GoodsLists::Of(*award->rewardInfo)) AddTo(all, *goods);
  return all;
}

void ClubHouse::Collect(GatewayClient& client, Player& player, const Req_CollectClubPassAward&) {
  const State state = Load(player);
  const auto awards = awards_.Known(player);
  Require(state->awardLv != 0 && awards, kNothingToCollect);
  state->awardLv = 0;
  Save(player, *state);
  RewardInfo all = TakeAwards(player);
  all.stamp = nullptr;  // given below, so that each pack of stamps is shown
  host_.goods.Give(player, all);
  for (const auto& award : {awards->award, awards->awardLeague}) {
    RewardInfo pack{.stamp = award->rewardInfo->stamp};
    host_.goods.Give(player, pack);
  }
  client.Send(Lobby(COLLECT_CLUB_PASS_AWARD), *awards);
}
