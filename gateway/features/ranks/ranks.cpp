// The league. Every spin brings points. Each week, the best players of a group rise by a division, and the last ones
// fall.

#include <set>
#include <sstream>

#include "base/texts.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr const char* kNote = "league";  // name under which a player's Standing is saved
constexpr std::int32_t kRank = 101, kFeature = 15, kUnlockLevel = 20;
constexpr std::int32_t kDivisions = 15, kPromoted = 5, kLastSafePlace = 15, kRewardedPlaces = 15;
// - kShownFactor: the game shows ten times the points that are counted here
// - kFirstDoubleBet: position in the list of bets from which on a spin brings twice as many points
constexpr std::int32_t kShownFactor = 10, kFirstDoubleBet = 4;
std::int64_t SeasonAt(std::int64_t now) { return Calendar::WeekAt(now * 1000, Calendar::kThursday); }
std::int64_t StartOf(std::int64_t season) { return Calendar::BeginOfWeek(season, Calendar::kThursday) / 1000; }
constexpr std::int32_t kFrames[] = {40'004, 40'005}, kFrameFrom[] = {4, 10};

constexpr const char* kNames[] = {"Alma", "Bruno", "Cleo", "Dario", "Edith", "Felix", "Greta", "Hugo", "Iris", "Jonas",
                                  "Kira", "Leon",  "Mona", "Nils",  "Olga",  "Pablo", "Quinn", "Rosa", "Sven"};
constexpr std::int64_t kFirstRivalID = 910'000;  // ID of the first invented player
constexpr std::int32_t kFirstPicture = 10, kPictures = 20;

double MoreBonus(std::int64_t dan) { return double(dan - 1) * 0.02; }
double MoreInStore(std::int64_t dan) { return double(dan - 1) * 0.01; }

// The player's position in the league. The rivals are invented, and about as good as the player.
struct Standing {
  std::int64_t season = 0, dan = 1, points = 0;
  std::int64_t pace = 0;  // the player's usual points in a week; 0: unknown
  // What an average rival has won so far, in thousandths of a point: a minute often brings less than one point.
  std::int64_t played = 0;
  std::int64_t until = 0;  // time up to which `played` was calculated, in Unix seconds
  bool isWhole = true;     // true if the player could play the whole week; else the week doesn't count for `pace`

  // Adds the points that the rivals have won until `now`.
  void PlayOn(std::int64_t now) {
    constexpr std::int64_t kCatchUpMinutes = 360, kCatchUpMinutesWithNewcomer = 20, kThousand = 1000, kMinShare = 790;
    const std::int64_t start = StartOf(season);
    for (now = std::min(now, StartOf(season + 1)); until + kMinuteSeconds <= now; until += kMinuteSeconds) {
      const std::int64_t usual = pace * kThousand * (until - start) / kWeekSeconds;
      const std::int64_t aim =
          pace == 0 ? points * kThousand : std::max((usual + points * kThousand) / 2, points * kMinShare);
      // The rivals approach `aim` over some hours. With a new player (`pace` is 0), this takes only minutes.
      played += std::max<std::int64_t>(aim - played, 0) / (pace == 0 ? kCatchUpMinutesWithNewcomer : kCatchUpMinutes);
    }
  }
};

std::vector<msg::Sub<GoodsCfg>> PrizeOf(std::int32_t place, std::int64_t dan, std::int64_t worth, std::int64_t spin) {
  constexpr std::int64_t kCoins = 20'000;
  std::vector<msg::Sub<GoodsCfg>> goods;
  goods.push_back(GoodsLists::Coins(
      std::max(worth * kCoins * (kRewardedPlaces + 1 - place) * (dan + 1) * (place == 1 ? 2 : 1), spin)));
  if (place <= 3) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, (4 - place) * 1h));
  return goods;
}

class League : public FeaturePart {
 public:
  explicit League(const FeatureHost& host) : FeaturePart(host), worth_(host, "league worth") {
    TellAtLogin(&League::LoginData);
    AddToAnswer(GET_USER_STATS_INFO,
                [this](const Player& player) { return Rsp_GetUserStatsInfo{.userStatsInfo = StatsOf(player)}; });
    Answer(GET_RANK_LIST, kRank, &League::TellRanking);
    OnStake(&League::CountSpin);
    host.store.rankAdd = [this](const Player& player) { return IsOpen(player) ? MoreInStore(Load(player).dan) : 0; };
    host.players.bonusShares.push_back(
        [this](const Player& player) { return IsOpen(player) ? MoreBonus(Load(player).dan) : 0; });
    // numbers of this test event: the player's place, and the division
    OnWish("league", [this](Player& player, const Wish& wish) {
      Standing standing = Load(player);
      standing.dan = std::clamp<std::int64_t>(wish.Number(1, standing.dan), 1, kDivisions);
      SetPlace(standing, wish.Number());
      Save(player, standing);
    });
    // "season over 3" in next_events.txt: the season ends with the player in third place.
    OnWish("season over", [this](GatewayClient& client, Player& player, const Wish& wish) {
      Standing standing = Load(player);
      standing.season -= 1;
      SetPlace(standing, wish.Number());
      Save(player, standing);
      if (online_.contains(&client)) EndSeason(client, player);
    });
  }
  void Left(GatewayClient& client) override { online_.erase(&client); }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  static bool IsOpen(const Player& player) { return player.level >= kUnlockLevel; }

  // Returns the player's position in the league. Its `season` may already be over, if the rewards weren't paid yet.
  Standing Load(const Player& player) const {
    constexpr std::int64_t kLead = 15'000;
    const std::int64_t season = SeasonAt(Now());
    Standing standing;
    std::istringstream kept(host_.players.LoadValue(player.userID, kNote));
    if (!(kept >> standing.season >> standing.dan >> standing.points >> standing.pace))
      standing = {.season = season, .played = kLead, .until = Now(), .isWhole = Now() < StartOf(season) + kDaySeconds};
    else if (!(kept >> standing.played >> standing.until))
      standing.played = 0, standing.until = StartOf(standing.season);
    kept >> standing.isWhole;
    standing.PlayOn(Now());
    return standing;
  }
  void Save(const Player& player, const Standing& standing) {
    host_.players.SaveValue(player.userID, kNote,
                            FormatText("{0} {1} {2} {3} {4} {5} {6}", standing.season, standing.dan, standing.points,
                                       standing.pace, standing.played, standing.until, int(standing.isWhole)));
  }

  // --- Data for the game ---

  msg::Sub<UserStatsInfo> StatsOf(const Player& player) const {
    UserStatsInfo stats;
    stats.userBaseInfo = UserBaseInfo{.rankDan = std::int32_t(Load(player).dan)};
    return stats;
  }
  Rsp_GetPlatInfo LoginData(const GatewayClient& client, const Player& player) {
    online_.insert(&client);
    const std::int64_t worth = worth_.Of(player), spin = worth_.Spin(player);
    RankMachinePointCfg cfg{.baseRankPoint = kShownFactor, .rankDoubleIndex = kFirstDoubleBet, .rankDoubleExist = 1};
    for (std::int32_t dan = 1; dan <= kDivisions; ++dan) {
      RankMachineDanRewardCfg row{.rankDan = dan, .bonusAdd = 1 + MoreBonus(dan), .storeAdd = 1 + MoreInStore(dan)};
      if (const int frame = FrameOf(dan); frame > 0) row.goods.push_back(GoodsLists::Timed(frame, 7 * 24h));
      cfg.danReward.push_back(std::move(row));
      cfg.rankUpDown.push_back(
          RankDanUpDown{.dan = dan, .up = dan < kDivisions ? kPromoted : 0, .down = dan > 1 ? kLastSafePlace : 99});
      RankMachinePointsRewardCfg prizes{.rankDan = dan};
      for (std::int32_t place = 1; place <= kRewardedPlaces; ++place) {
        RankMachineDanPointRewardCfg prize{.rank = place};
        prize.goods = PrizeOf(place, dan, worth, spin);
        prizes.danPointReward.push_back(std::move(prize));
      }
      cfg.pointsReward.push_back(std::move(prizes));
    }
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg();
    told.cfg->rankCfg = std::move(cfg);
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kFeature, .needLv = kUnlockLevel});
    told.info = UserCommonInfo();
    told.info->userStatsInfo = StatsOf(player);
    return told;
  }
  static std::int32_t FrameOf(std::int64_t dan) {
    std::int32_t frame = 0;
    for (std::size_t i = 0; i < std::size(kFrames); ++i)
      if (dan >= kFrameFrom[i]) frame = kFrames[i];
    return frame;
  }

  // --- The player's group ---

  void TellRanking(GatewayClient& client, Player& player, const Req_GetRankList&) {
    if (!IsOpen(player)) return;
    EndSeason(client, player);
    const Standing standing = Load(player);
    Save(player, standing);
    Rsp_GetRankList answer{.rankType = kRank, .deadLine = StartOf(standing.season + 1) * 1000};
    answer.rankInfoList = Group(player, standing);
    for (const auto& each : answer.rankInfoList)
      if (each->userID == player.userID) answer.userRankInfo = each;
    client.Send(Lobby(GET_RANK_LIST), answer);
  }

  // Returns the points of an invented rival. `standing.played`: the rivals' average points, multiplied by 1000.
  static std::int64_t PointsOf(std::size_t who, const Standing& standing) {
    constexpr std::int64_t kShares[] = {124, 117, 111, 106, 102, 98, 95, 92, 88, 84,
                                        79,  74,  68,  62,  56,  50, 43, 36, 28};  // in percent
    static_assert(std::size(kShares) == std::size(kNames));
    return standing.played * kShares[(who * 7 + std::size_t(standing.season) * 11) % std::size(kNames)] / 100'000;
  }
  // Gives the player enough points for a place in the ranking. Only used by tests.
  static void SetPlace(Standing& standing, std::int64_t place) {
    constexpr std::int64_t kMinTotal = 100'000;  // with fewer points, some rivals would be equal
    standing.played = std::max(standing.played, kMinTotal);
    std::vector<std::int64_t> others;
    for (std::size_t i = 0; i < std::size(kNames); ++i) others.push_back(PointsOf(i, standing));
    std::ranges::sort(others, std::greater());
    const auto above = std::size_t(std::max<std::int64_t>(place, 1));
    standing.points = above > others.size() ? 1 : others[above - 1];
  }
  std::vector<msg::Sub<UserRankPointsInfo>> Group(const Player& player, const Standing& standing) const {
    std::vector<msg::Sub<UserRankPointsInfo>> all;
    all.push_back(UserRankPointsInfo{.userID = player.userID,
                                     .score = standing.points,
                                     .nickName = player.nickName,
                                     .picUrl = player.picUrl,
                                     .picUrl2 = player.picUrl2,
                                     .frame = std::int32_t(player.frame)});
    for (std::size_t i = 0; i < std::size(kNames); ++i)
      all.push_back(UserRankPointsInfo{.userID = kFirstRivalID + std::int64_t(i),
                                       .score = PointsOf(i, standing),
                                       .nickName = kNames[i],
                                       .picUrl = std::to_string(kFirstPicture + std::int32_t(i) % kPictures),
                                       .picUrl2 = "1",
                                       .frame = 0});
    // A player without points comes last, even if the others have none either.
    if (standing.points == 0) std::ranges::rotate(all, all.begin() + 1);
    std::ranges::stable_sort(all, std::greater(), [](const auto& each) { return *each->score; });
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->rank = std::int32_t(i + 1);
    return all;
  }

  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    if (!IsOpen(player)) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int64_t place = std::ranges::find(bets, bet) - bets.begin();
    const std::int64_t points = (place + 1) * (place >= kFirstDoubleBet ? 2 : 1);
    Standing standing = Load(player);
    // Doesn't count points after the season's end. The season is settled when the player opens the ranking.
    if (standing.season < SeasonAt(Now())) return;
    standing.points += points;
    Save(player, standing);
    client.Send(Lobby(RANK_POINT_OUT), RankMachineOutPoint{.point = points, .userPoint = standing.points});
  }

  // --- A season's end ---

  // Gives the player the new division's picture frame. Only adds the frame to `reward` if the old division had a
  // different one.
  void GiveFrame(Player& player, std::int64_t before, std::int64_t now, RewardInfo& reward) {
    const std::int32_t frame = FrameOf(now);
    std::int64_t lasts = Now();
    for (const std::int32_t each : kFrames)
      for (const auto& worn : host_.goods.Timed(player, each))
        each == frame ? void(lasts = worn->expireTime) : host_.goods.Use(player, *worn);
    const auto more = std::int32_t(StartOf(SeasonAt(Now()) + 2) - lasts);
    if (frame == 0 || more <= 0) return;
    RewardInfo kept;
    (frame == FrameOf(before) ? kept : reward)
        .propInfo.push_back({PropExpireInfo{.propID = frame, .time = more, .type = 1}});
    host_.goods.Give(player, kept);
  }

  void EndSeason(GatewayClient& client, Player& player) {
    Standing standing = Load(player);
    if (standing.season >= SeasonAt(Now())) return;
    RankMachineEnd notice{.lastDan = std::int32_t(standing.dan)};
    notice.lastRankInfo = Group(player, standing);
    const auto own =
        std::ranges::find(notice.lastRankInfo, player.userID, [](const auto& each) { return *each->userID; });
    const auto place = std::int32_t(own - notice.lastRankInfo.begin()) + 1;
    const std::int64_t before = standing.dan;
    const bool tookPart = standing.points > 0;  // else the division stays, and there is no notice
    if (tookPart && place <= kPromoted) standing.dan = std::min<std::int64_t>(standing.dan + 1, kDivisions);
    if (tookPart && place > kLastSafePlace) standing.dan = std::max<std::int64_t>(standing.dan - 1, 1);
    RewardInfo reward;
    if (place <= kRewardedPlaces)
      for (const auto& goods : PrizeOf(place, before, worth_.Of(player), worth_.Spin(player))) AddTo(reward, *goods);
    worth_.End(player);
    standing.season = SeasonAt(Now());
    if (tookPart && standing.isWhole)
      standing.pace = standing.pace == 0 ? standing.points : (standing.pace + standing.points) / 2;
    standing.points = standing.played = 0;
    standing.until = StartOf(standing.season);
    standing.isWhole = true;
    Save(player, standing);
    GiveFrame(player, before, standing.dan, reward);
    if (!tookPart) return;
    notice.rank = place;
    notice.curDan = std::int32_t(standing.dan);
    host_.goods.Give(player, reward);
    notice.rankReward = std::move(reward);
    client.Send(Lobby(RANK_END), notice);
  }

  const SeasonWorth worth_;
  std::set<const GatewayClient*> online_;  // connections that have got their login data
};

}  // namespace

namespace Ranks {
void Add(const FeatureHost& host) { host.gateway.Add<League>(host); }
}  // namespace Ranks
