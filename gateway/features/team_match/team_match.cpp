// The team match: ten players spin for a pool of coins, and the first five share the pool.

#include "gateway/features/activities.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr CLevel kKind = CLevel::GroupRank;
constexpr std::int32_t kLevel = 10;
constexpr std::int64_t kPlayTime = 20 * 60'000, kSettleTime = 10'000, kPause = 3 * 60'000;  // milliseconds
constexpr std::int64_t kPool = 1'000'000,
                       kSpins = 25;  // kPool: coins for a beginner; kSpins: the pool is worth at least this many spins
constexpr double kShares[] = {0.4, 0.25, 0.15, 0.12, 0.08};
constexpr std::int64_t kFirstRivalID = 920'000, kRivals = 9;
constexpr std::int32_t kFirstPicture = 12;

// Returns an invented player's points, `passed` milliseconds after the match began. Some players are faster than
// others.
std::int64_t PointsOf(std::int64_t who, const TeamMatchData& match, std::int64_t passed) {
  return (60 + who * 45 + match.deadLine / 1000 % 7 * who * 5) * passed / kPlayTime;
}
void UpdateScores(const Player& player, TeamMatchData& match, std::int64_t now) {
  const std::int64_t passed = std::clamp<std::int64_t>(now - (match.deadLine - kPlayTime), 0, kPlayTime);
  for (const auto& each : match.teamMatchInfo)
    if (each->userID != player.userID) each->score = PointsOf(each->userID - kFirstRivalID, match, passed);
  std::ranges::stable_sort(match.teamMatchInfo, std::greater(), [](const auto& each) { return *each->score; });
}
// Returns the player's share of the pool. It is paid only once.
RewardInfo TakeShare(const Player& player, TeamMatchData& match, std::int64_t now) {
  UpdateScores(player, match, now);
  const auto own =
      std::ranges::find(match.teamMatchInfo, player.userID, [](const auto& each) { return *each->userID; });
  const auto place = std::size_t(own - match.teamMatchInfo.begin());
  const bool isPaid = match.settleFlag == 0 && match.inRankList > 0 && place < std::size(kShares);
  match.settleFlag = 1;
  return {.coin = isPaid ? std::int64_t(kShares[place] * double(match.pool)) : 0};
}
void SendLeft(const FeatureHost& host, const Player& player, const std::string& standing) {
  if (const auto match = msg::Parse<TeamMatchData>(standing))
    Mailbox(host).SendLeft(player, "Team match", TakeShare(player, *match, host.gateway.nowMillis()));
}

class TeamMatch : public ActivityPart {
 public:
  explicit TeamMatch(const FeatureHost& host) : ActivityPart(host) {
    Activities::Make(kKind, {.config =
                                 [](const Player&) {
                                   ActiveCTeamMatchCfg cfg{.specialTime = kPlayTime + kSettleTime,
                                                           .teamMatchLockLv = kLevel};
                                   cfg.poolDivide.assign(std::begin(kShares), std::end(kShares));
                                   return msg::Serialize(cfg);
                                 },
                             .over = SendLeft});
    OnStake(&TeamMatch::CountSpin);
    OnSay(kKind, [this](GatewayClient& client, Player& player, const Req_ActiveSend& request) {
      const auto sent = msg::Parse<TeamMatchSend>(*request.data);
      const auto match = Current(player);
      if (sent && match)
        Reply(client, kKind, msg::Serialize(TeamMatchSendRsp{.acType = sent->acType, .teamMatchData = match}));
    });
    OnCollect(kKind, [this](GatewayClient& client, Player& player, const auto&) {
      const auto match = activities_.Standing<TeamMatchData>(player, kKind);
      if (!match || match->settleFlag != 0 || Now() < match->deadLine) return;
      RewardInfo share = TakeShare(player, *match, Now());
      activities_.Change(player, kKind, *match);
      host_.goods.Give(player, share);
      Award(client, kKind, std::move(share));
    });
    OnWish("match over", [this](GatewayClient& client, Player& player,
                                // `wish`: a test event with two numbers, the seconds until the match ends and the
                                // player's place
                                const Wish& wish) {
      const auto match = Current(player);
      if (!match) return;
      match->deadLine = Now() + wish.Number(0, 5) * 1000;
      match->settleTime = match->deadLine + kSettleTime;
      match->coolDown = match->settleTime + kPause;
      match->inRankList = 1;
      std::vector<std::int64_t> others;
      for (std::int64_t i = 0; i < kRivals; ++i) others.push_back(PointsOf(i, *match, kPlayTime));
      std::ranges::sort(others, std::greater());
      const auto place = std::size_t(std::clamp<std::int64_t>(wish.Number(1, 1), 1, kRivals));
      for (const auto& each : match->teamMatchInfo)
        if (each->userID == player.userID) each->score = others[place - 1] + 1;
      UpdateScores(player, *match, Now());
      activities_.Change(player, kKind, *match);
      client.Send(Lobby(TEAM_MATCH_INTO_GROUP), Rsp_teamMatchIntoGroup{.teamMatchData = match});
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  // Returns the current match, or starts the next one after a pause. Returns null if there is no time for another
  // match.
  msg::Sub<TeamMatchData> Current(const Player& player) {
    if (!activities_.Runs(player, kKind)) return {};
    auto match = activities_.Standing<TeamMatchData>(player, kKind);
    if (!match || match->teamMatchInfo.empty() || Now() >= match->coolDown) {
      if (activities_.EndOf(player, kKind) * 1000 - Now() < kPlayTime + kSettleTime) return {};
      // sends the player's share of the pool, if it is unclaimed
      if (match) SendLeft(host_, player, msg::Serialize(*match));
      match = StartMatch(player);
    }
    UpdateScores(player, *match, Now());
    return match;
  }
  msg::Sub<TeamMatchData> StartMatch(const Player& player) {
    TeamMatchData match{.pool = std::max(player.ScaleCoins(kPool), kSpins * player.MinimumGift()),
                        .deadLine = Now() + kPlayTime,
                        .settleFlag = 0,
                        .inRankList = 0};
    match.settleTime = match.deadLine + kSettleTime;
    match.coolDown = match.settleTime + kPause;
    match.teamMatchInfo.push_back(
        UserTeamMatchInfo{.userID = player.userID, .score = 0, .picUrl = player.picUrl, .picUrl2 = player.picUrl2});
    for (std::int64_t i = 0; i < kRivals; ++i)
      match.teamMatchInfo.push_back(UserTeamMatchInfo{.userID = kFirstRivalID + i,
                                                      .score = 0,
                                                      .picUrl = std::to_string(kFirstPicture + std::int32_t(i)),
                                                      .picUrl2 = "1"});
    msg::Sub<TeamMatchData> started = std::move(match);
    activities_.Change(player, kKind, *started);
    return started;
  }
  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    if (player.level < kLevel) return;
    const auto match = Current(player);
    if (!match || Now() >= match->deadLine) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    // Bets near the player's highest bet bring more points. So players have the same chances at any level.
    constexpr std::int64_t kMaxPoints = 7;
    const std::int64_t below = bets.end() - std::ranges::find(bets, bet) - 1;
    const std::int64_t points = std::max<std::int64_t>(std::min(kMaxPoints, std::ssize(bets)) - below, 1);
    const bool isFirst = match->inRankList < 1;
    std::int64_t total = 0;
    for (const auto& each : match->teamMatchInfo)
      if (each->userID == player.userID) total = each->score += points;
    match->inRankList = 1;
    UpdateScores(player, *match, Now());
    activities_.Change(player, kKind, *match);
    if (isFirst) client.Send(Lobby(TEAM_MATCH_INTO_GROUP), Rsp_teamMatchIntoGroup{.teamMatchData = match});
    client.Send(Lobby(TEAM_MATCH_ADD_SCORE), Rsp_teamMatchAddScore{.addScore = points, .finalScore = total});
  }
};

}  // namespace

namespace Team_match {
void Add(const FeatureHost& host) { host.gateway.Add<TeamMatch>(host); }
}  // namespace Team_match
