// The league. Every spin brings points; a group of twenty is settled each week, its best rise a division and its last
// fall one. The higher the division, the more coins purchases and the lobby's bonuses bring.

#include <set>
#include <sstream>

#include "base/texts.h"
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

constexpr const char* kNote = "league";  // a Standing
constexpr std::int32_t kRank = 101, kFeature = 15, kUnlockLevel = 20;
constexpr std::int32_t kDivisions = 15, kRise = 5, kFall = 15, kRewarded = 15;
constexpr std::int32_t kShownTimes = 10,
                       kDoubleFrom = 4;  // points as they are shown; the bet from which on they double
constexpr std::int64_t kDay = 86'400, kWeek = 7 * kDay;
std::int64_t SeasonAt(std::int64_t now) { return Calendar::WeekAt(now * 1000, Calendar::kThursday); }
std::int64_t StartOf(std::int64_t season) { return Calendar::BeginOfWeek(season, Calendar::kThursday) / 1000; }
constexpr std::int32_t kFrames[] = {40'004, 40'005}, kFrameFrom[] = {4, 10};

constexpr const char* kNames[] = {"Alma", "Bruno", "Cleo", "Dario", "Edith", "Felix", "Greta", "Hugo", "Iris", "Jonas",
                                  "Kira", "Leon",  "Mona", "Nils",  "Olga",  "Pablo", "Quinn", "Rosa", "Sven"};
constexpr std::int64_t kFirstOther = 910'000;  // players that are invented
constexpr std::int32_t kFirstPicture = 10, kPictures = 20;

double MoreBonus(std::int64_t dan) { return double(dan - 1) * 0.02; }
double MoreInStore(std::int64_t dan) { return double(dan - 1) * 0.01; }

// His group is about as good as he is: half of what it does follows his points, and half what he usually makes.
struct Standing {
  std::int64_t season = 0, dan = 1, points = 0;
  std::int64_t pace = 0;    // the points that he usually makes in a week; 0: nobody knows yet
  std::int64_t played = 0;  // what the others have made, in thousandths of a point; each has a share of it
  std::int64_t until = 0;   // seconds; so far they have played
  bool isWhole = true;      // he could play all week: else it doesn't tell what he usually makes

  // Minute by minute, so that it doesn't matter how often somebody looks.
  void PlayOn(std::int64_t now) {
    constexpr std::int64_t kMinute = 60, kBehind = 360, kBehindNewcomer = 20, kThousand = 1000, kNearest = 790;
    const std::int64_t start = StartOf(season);
    for (now = std::min(now, StartOf(season + 1)); until + kMinute <= now; until += kMinute) {
      const std::int64_t usual = pace * kThousand * (until - start) / kWeek;
      const std::int64_t aim =
          pace == 0 ? points * kThousand : std::max((usual + points * kThousand) / 2, points * kNearest);
      // Who is new here shall see them beside him on his first evening.
      played += std::max<std::int64_t>(aim - played, 0) / (pace == 0 ? kBehindNewcomer : kBehind);
    }
  }
};

std::vector<msg::Sub<GoodsCfg>> PrizeOf(std::int32_t place, std::int64_t dan, std::int64_t worth, std::int64_t spin) {
  constexpr std::int64_t kCoins = 20'000;
  std::vector<msg::Sub<GoodsCfg>> goods;
  goods.push_back(
      GoodsLists::Coins(std::max(worth * kCoins * (kRewarded + 1 - place) * (dan + 1) * (place == 1 ? 2 : 1), spin)));
  if (place <= 3) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, (4 - place) * 1h));
  return goods;
}

class League : public FeaturePart {
 public:
  explicit League(const FeatureHost& host) : FeaturePart(host), worth_(host, "league worth") {
    TellAtLogin(&League::Told);
    AddToAnswer(GET_USER_STATS_INFO,
                [this](const Player& player) { return Rsp_GetUserStatsInfo{.userStatsInfo = StatsOf(player)}; });
    Answer(GET_RANK_LIST, kRank, &League::TellRanking);
    OnStake(&League::CountSpin);
    host.store.rankAdd = [this](const Player& player) { return IsOpen(player) ? MoreInStore(Load(player).dan) : 0; };
    host.players.bonusShares.push_back(
        [this](const Player& player) { return IsOpen(player) ? MoreBonus(Load(player).dan) : 0; });
    OnWish("league", [this](Player& player, const Wish& wish) {  // his place, and his division
      Standing his = Load(player);
      his.dan = std::clamp<std::int64_t>(wish.Number(1, his.dan), 1, kDivisions);
      Place(his, wish.Number());
      Keep(player, his);
    });
    OnWish("season over",
           [this](GatewayClient& client, Player& player, const Wish& wish) {  // he has that place at its end
             Standing his = Load(player);
             his.season -= 1;
             Place(his, wish.Number());
             Keep(player, his);
             if (here_.contains(&client)) Settle(client, player);
           });
  }
  void Left(GatewayClient& client) override { here_.erase(&client); }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  static bool IsOpen(const Player& player) { return player.level >= kUnlockLevel; }

  // As it stands now, or at his season's end. The others have begun a little before him.
  Standing Load(const Player& player) const {
    constexpr std::int64_t kAhead = 15'000;
    const std::int64_t season = SeasonAt(Now());
    Standing his;
    std::istringstream kept(host_.players.Note(player.userID, kNote));
    if (!(kept >> his.season >> his.dan >> his.points >> his.pace))
      his = {.season = season, .played = kAhead, .until = Now(), .isWhole = Now() < StartOf(season) + kDay};
    else if (!(kept >> his.played >> his.until))
      his.played = 0, his.until = StartOf(his.season);
    kept >> his.isWhole;
    his.PlayOn(Now());
    return his;
  }
  void Keep(const Player& player, const Standing& his) {
    host_.players.SetNote(player.userID, kNote,
                          FormatText("{0} {1} {2} {3} {4} {5} {6}", his.season, his.dan, his.points, his.pace,
                                     his.played, his.until, int(his.isWhole)));
  }

  // --- What the game is told ---

  msg::Sub<UserStatsInfo> StatsOf(const Player& player) const {
    UserStatsInfo stats;
    stats.userBaseInfo = UserBaseInfo{.rankDan = std::int32_t(Load(player).dan)};
    return stats;
  }
  Rsp_GetPlatInfo Told(const GatewayClient& client, const Player& player) {
    here_.insert(&client);
    const std::int64_t worth = worth_.Of(player), spin = worth_.Spin(player);
    RankMachinePointCfg cfg{.baseRankPoint = kShownTimes, .rankDoubleIndex = kDoubleFrom, .rankDoubleExist = 1};
    for (std::int32_t dan = 1; dan <= kDivisions; ++dan) {
      RankMachineDanRewardCfg row{.rankDan = dan, .bonusAdd = 1 + MoreBonus(dan), .storeAdd = 1 + MoreInStore(dan)};
      if (const int frame = FrameOf(dan); frame > 0) row.goods.push_back(GoodsLists::Timed(frame, 7 * 24h));
      cfg.danReward.push_back(std::move(row));
      cfg.rankUpDown.push_back(
          RankDanUpDown{.dan = dan, .up = dan < kDivisions ? kRise : 0, .down = dan > 1 ? kFall : 99});
      RankMachinePointsRewardCfg prizes{.rankDan = dan};
      for (std::int32_t place = 1; place <= kRewarded; ++place) {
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

  // --- His group ---

  void TellRanking(GatewayClient& client, Player& player, const Req_GetRankList&) {
    if (!IsOpen(player)) return;
    Settle(client, player);
    const Standing his = Load(player);
    Keep(player, his);
    Rsp_GetRankList answer{.rankType = kRank, .deadLine = StartOf(his.season + 1) * 1000};
    answer.rankInfoList = Group(player, his);
    for (const auto& each : answer.rankInfoList)
      if (each->userID == player.userID) answer.userRankInfo = each;
    client.Send(Lobby(GET_RANK_LIST), answer);
  }

  // Who plays as usual has some of them before him and most behind him. Each season another one is ahead.
  static std::int64_t PointsOf(std::size_t who, const Standing& his) {
    constexpr std::int64_t kShares[] = {124, 117, 111, 106, 102, 98, 95, 92, 88, 84,
                                        79,  74,  68,  62,  56,  50, 43, 36, 28};  // percent
    static_assert(std::size(kShares) == std::size(kNames));
    return his.played * kShares[(who * 7 + std::size_t(his.season) * 11) % std::size(kNames)] / 100'000;
  }
  // For wishes: he has as many points as who has that place, or some less than all.
  static void Place(Standing& his, std::int64_t place) {
    constexpr std::int64_t kEnough = 100'000;  // so that no two are equal
    his.played = std::max(his.played, kEnough);
    std::vector<std::int64_t> others;
    for (std::size_t i = 0; i < std::size(kNames); ++i) others.push_back(PointsOf(i, his));
    std::ranges::sort(others, std::greater());
    const auto above = std::size_t(std::max<std::int64_t>(place, 1));
    his.points = above > others.size() ? 1 : others[above - 1];
  }
  std::vector<msg::Sub<UserRankPointsInfo>> Group(const Player& player, const Standing& his) const {
    std::vector<msg::Sub<UserRankPointsInfo>> all;
    all.push_back(UserRankPointsInfo{.userID = player.userID,
                                     .score = his.points,
                                     .nickName = player.nickName,
                                     .picUrl = player.picUrl,
                                     .picUrl2 = player.picUrl2,
                                     .frame = std::int32_t(player.frame)});
    for (std::size_t i = 0; i < std::size(kNames); ++i)
      all.push_back(UserRankPointsInfo{.userID = kFirstOther + std::int64_t(i),
                                       .score = PointsOf(i, his),
                                       .nickName = kNames[i],
                                       .picUrl = std::to_string(kFirstPicture + std::int32_t(i) % kPictures),
                                       .picUrl2 = "1",
                                       .frame = 0});
    // Who hasn't played yet is behind all others, also when they are about to begin.
    if (his.points == 0) std::ranges::rotate(all, all.begin() + 1);
    std::ranges::stable_sort(all, std::greater(), [](const auto& each) { return *each->score; });
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->rank = std::int32_t(i + 1);
    return all;
  }

  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    if (!IsOpen(player)) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int64_t place = std::ranges::find(bets, bet) - bets.begin();
    const std::int64_t points = (place + 1) * (place >= kDoubleFrom ? 2 : 1);
    Standing his = Load(player);
    if (his.season < SeasonAt(Now())) return;  // it has ended, and is settled when he next sees the list
    his.points += points;
    Keep(player, his);
    client.Send(Lobby(RANK_POINT_OUT), RankMachineOutPoint{.point = points, .userPoint = his.points});
  }

  // --- A season's end ---

  // It lasts until the end of the season after this one: who stays in his division keeps it. Only another one is new.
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

  void Settle(GatewayClient& client, Player& player) {
    Standing his = Load(player);
    if (his.season >= SeasonAt(Now())) return;
    RankMachineEnd notice{.lastDan = std::int32_t(his.dan)};
    notice.lastRankInfo = Group(player, his);
    const auto own =
        std::ranges::find(notice.lastRankInfo, player.userID, [](const auto& each) { return *each->userID; });
    const auto place = std::int32_t(own - notice.lastRankInfo.begin()) + 1;
    const std::int64_t before = his.dan;
    const bool tookPart = his.points > 0;  // else he keeps his division, and there is nothing to tell
    if (tookPart && place <= kRise) his.dan = std::min<std::int64_t>(his.dan + 1, kDivisions);
    if (tookPart && place > kFall) his.dan = std::max<std::int64_t>(his.dan - 1, 1);
    RewardInfo reward;
    if (place <= kRewarded)
      for (const auto& goods : PrizeOf(place, before, worth_.Of(player), worth_.Spin(player))) AddTo(reward, *goods);
    worth_.End(player);
    his.season = SeasonAt(Now());
    if (tookPart && his.isWhole) his.pace = his.pace == 0 ? his.points : (his.pace + his.points) / 2;
    his.points = his.played = 0;
    his.until = StartOf(his.season);
    his.isWhole = true;
    Keep(player, his);
    GiveFrame(player, before, his.dan, reward);
    if (!tookPart) return;
    notice.rank = place;
    notice.curDan = std::int32_t(his.dan);
    host_.goods.Give(player, reward);
    notice.rankReward = std::move(reward);
    client.Send(Lobby(RANK_END), notice);
  }

  const SeasonWorth worth_;
  std::set<const GatewayClient*> here_;  // who know of the league
};

}  // namespace

namespace Ranks {
void Add(const FeatureHost& host) { host.gateway.Add<League>(host); }
}  // namespace Ranks
