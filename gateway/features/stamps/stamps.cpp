// Stamps that spins and packs bring, and the player's albums of this season and of past ones.

#include "gateway/features/feature_part.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace StampRules;

namespace {

constexpr const char* kSpins = "spins since stamps";  // the name of a saved number
// Spins bring up to nine stamps at once. With more, the game would show a list. They come after fewer spins as long as
// the player has fewer than `kFewStamps`.
constexpr std::int64_t kSpinsForStamps = 160, kNewPlayerSpins = 70;
constexpr int kInPack = 3, kMaxHistory = 100, kFewStamps = 36, kSpinStamps = 8;

class StampOffice : public FeaturePart {
 public:
  explicit StampOffice(const FeatureHost& host) : FeaturePart(host), albums_(host), rng_(host.seed) {
    host.goods.openStamps = [this](Player& player, StampPackage& package) { Open(player, package); };
    OnStake(&StampOffice::CountSpin);
    TellAtLogin(&StampOffice::LoginData);
    Answer(GET_STAMP_HISTORY, &StampOffice::TellLog);
    Answer(RESET_CUR_SEASON_STAMP, &StampOffice::BeginRound);
    Answer(GET_STAMP_SEASON_RE_COIN, &StampOffice::TellWorth);
    Answer(GET_SECT_HISTORY, &StampOffice::TellSeasons);
    Answer(GET_CUR_YEAR_STAMP_INFO, &StampOffice::TellSeason);
    AddWishes();
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  void AddWishes() {
    OnWish("stamps", [this](Player& player, const Wish& wish) {
      wished_[player.userID] = {wish.numbers.begin(), wish.numbers.end()};
    });
    OnWish("stamp spin", [this](Player& player, const Wish& wish) {
      wished_[player.userID] = {wish.numbers.begin(), wish.numbers.end()};
      wishesSpin_.insert(player.userID);
    });
    OnWish("stamp book", [this](Player& player, std::int64_t book) { FillBooks(player, int(book), int(book) + 1); });
    OnWish("stamp album", [this](Player& player, const Wish&) { FillBooks(player, 0, kBooks); });
    OnWish("stamp season", [this](Player& player, const Wish&) { albums_.NextSeason(player); });
  }
  // Fills books of the album except for one stamp, which the player gets next.
  void FillBooks(const Player& player, int first, int end) {
    std::vector<std::int32_t> counts = albums_.Counts(player);
    for (int place = first * kInBook; place < std::min(end, kBooks) * kInBook; ++place)
      counts[std::size_t(place)] = std::max(1, counts[std::size_t(place)]);
    const int missing = std::clamp(end, 1, kBooks) * kInBook - 2;
    counts[std::size_t(missing)] = 0;
    albums_.KeepCounts(player, counts);
    wished_[player.userID] = {missing + 1};
  }

  // --- Packs ---

  // Draws a stamp. The first stamp in a pack has at least the promised stars, or is shiny if the pack promises that.
  int Draw(const Player& player, const StampPackage& package, bool isFirst) {
    if (std::deque<std::int64_t>& wished = wished_[player.userID]; !wished.empty()) {
      const std::int64_t stamp = wished.front();
      wished.pop_front();
      return int(std::clamp<std::int64_t>(stamp, 1, kAlbum)) - 1;
    }
    constexpr int kWeights[] = {0, 60, 25, 10, 4, 1};
    const std::int32_t pack = package.type;
    for (;;) {
      const int place = int(rng_() % kAlbum), stars = StampAlbums::Stars(place);
      const bool isShiny = StampAlbums::Kind(place) == kShiny;
      if (isFirst && pack == kShiny && !isShiny) continue;
      if (pack == kRoyal && stars < 3) continue;
      if (isFirst && pack == kCommon && stars < package.star) continue;
      if ((isFirst && pack == kShiny) || int(rng_() % 60) < kWeights[stars]) return place;
    }
  }

  // Fills a pack with stamps, and adds them to the album. This also works for players whose album is still locked.
  void Open(Player& player, StampPackage& package) {
    if (!package.stampList.empty()) return;
    const int number = package.num > 0 ? int(package.num) : kInPack;
    StampAlbums::Changes drawn;
    for (int i = 0; i < number; ++i) ++drawn[Draw(player, package, i == 0)];
    const std::int32_t season = albums_.Season(player);
    for (const auto& [place, copies] : drawn)
      package.stampList.push_back(StampInfo{.season = season, .stampID = place + 1, .num = copies});
    Remember(player, package);
    albums_.Change(player, drawn);
  }

  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    if (player.level < StampAlbums::kUnlockLevel) return;
    const std::int64_t spins = host_.players.Number(player.userID, kSpins) + 1;
    const std::vector<std::int32_t> album = albums_.Counts(player);
    const bool isNew = kAlbum - std::ranges::count(album, 0) < kFewStamps;
    const bool isDue = wishesSpin_.erase(player.userID) > 0 ||
                       (spins >= (isNew ? kNewPlayerSpins : kSpinsForStamps) && MayInterrupt(player));
    host_.players.SaveValue(player.userID, kSpins, isDue ? "0" : std::to_string(spins));
    if (!isDue) return;
    constexpr std::int32_t kFromSpin = 1;
    StampPackage package{.source = kFromSpin, .type = kCommon, .star = 1};
    const std::vector<std::int64_t> bets = seat.Bets();
    const auto place = std::size_t(std::ranges::upper_bound(bets, bet) - bets.begin());
    const std::deque<std::int64_t>& wished = wished_[player.userID];
    package.num =
        wished.empty() ? kSpinStamps + std::int32_t(rng_() % bets.size() < place) : std::int32_t(wished.size());
    host_.goods.openStamps(player, package);
    client.Send(Lobby(NOTIFY_SPIN_STAMP), Rsp_NotifySpinStamp{.stamp = std::move(package)});
  }

  void Remember(const Player& player, const StampPackage& package) {
    const auto log = log_.Of(player);
    Rsp_GetStampHistory& all = *log;
    for (const auto& stamp : package.stampList)
      all.historyList.push_back(HistoryStamp{.section = StampAlbums::kSection,
                                             .stampInfo = msg::Clone(*stamp),
                                             .getTime = std::int32_t(Now() / 1000),
                                             .source = *package.source});
    const std::ptrdiff_t tooMany = std::ssize(all.historyList) - kMaxHistory;
    if (tooMany > 0) all.historyList.erase(all.historyList.begin(), all.historyList.begin() + tooMany);
    log_.Keep(player, all);
  }
  void TellLog(GatewayClient& client, Player& player, const Req_GetStampHistory&) {
    client.Send(Lobby(GET_STAMP_HISTORY), *log_.Of(player));
  }

  // --- The next round of a full album ---

  std::int64_t Worth(const Player& player) const {
    return StampAlbums::Stars(albums_.Counts(player)) * StampAlbums::kStarCoins * albums_.Worth(player);
  }

  void TellWorth(GatewayClient& client, Player& player, const Req_GetStampReCoin&) {
    client.Send(Lobby(GET_STAMP_SEASON_RE_COIN), Rsp_GetStampReCoin{.stampReCoin = Worth(player)});
  }
  void BeginRound(GatewayClient& client, Player& player, const Req_ResetCurSeasonStamp& request) {
    UserStampInfo standing = albums_.Standing(player);
    const bool isByPlayer = request.clickType == 1;
    if (standing.seasonReTime <= 0 || (!isByPlayer && Now() < standing.seasonReTime)) return;
    const std::int64_t worth = Worth(player);
    standing.seasonRound += 1, standing.seasonReTime = 0;
    albums_.Keep(player, standing);
    albums_.KeepCounts(player, std::vector<std::int32_t>(kAlbum));
    if (isByPlayer)
      albums_.Pay(player, worth, Players::BalanceReason::ShownLater);
    else
      Mailbox(host_).SendLeft(player, "Stamp album", {.coin = worth});
    client.Send(Lobby(RESET_CUR_SEASON_STAMP), Rsp_ResetCurSeasonStamp{.changeCoin = worth,
                                                                       .seasonReTime = 0,
                                                                       .seasonRound = *standing.seasonRound,
                                                                       .seasonYear = *standing.seasonYear,
                                                                       .season = *standing.season,
                                                                       .clickType = *request.clickType});
  }

  // --- Seasons ---

  void TellSeasons(GatewayClient& client, Player& player, const Req_GetSectHistory&) {
    Rsp_GetSectHistory answer;
    answer.sectHistory = UserSectHistory();
    answer.sectHistory->season = albums_.Seasons(player);
    answer.sectHistory->season.pop_back();
    client.Send(Lobby(GET_SECT_HISTORY), answer);
  }
  void TellSeason(GatewayClient& client, Player& player, const Req_GetUserHisSeasonStamp& request) {
    const std::vector<std::int32_t> counts = albums_.Counts(player, request.season);
    if (counts.empty()) return;
    StampSeasonHistory season{.section = StampAlbums::kSection,
                              .setRewardCoin = StampAlbums::kRounds[0] * albums_.Worth(player),
                              .seasonYear = albums_.QuarterOf(player, request.season) / 4,
                              .season = *request.season,
                              .seasonShow = *request.season};
    season.stampProp = StampAlbums::Props(request.season, counts);
    for (int book = 0; book < kBooks; ++book)
      season.albumRewardCoin.push_back(StampAlbums::BookCoins(book) * albums_.Worth(player));
    client.Send(Lobby(GET_CUR_YEAR_STAMP_INFO), Rsp_GetUserHisSeasonStamp{.seasonInfo = std::move(season)});
  }

  // --- Data for the game ---

  static std::string DateOf(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm parts{};
    localtime_r(&time, &parts);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts);
    return text;
  }
  static StampSeasonCfg SeasonCfg(std::int32_t season, int quarter, std::int64_t worth) {
    const std::int64_t from = StampAlbums::Begin(quarter), to = StampAlbums::Begin(quarter + 1);
    StampSeasonCfg cfg{.section = StampAlbums::kSection,
                       .season = season,
                       .startTime = std::int32_t(from),
                       .endTime = std::int32_t(to),
                       .baseCoin = StampAlbums::kBaseCoins * worth,
                       .awardMult = std::int32_t(StampAlbums::kRounds[0] / StampAlbums::kBaseCoins),
                       .startStr = DateOf(from),
                       .endStr = DateOf(to - 1),
                       .roundSt = 1,
                       .seasonYear = quarter / 4,
                       .seasonShow = season};
    for (int place = 0; place < kAlbum; ++place)
      cfg.stampCfg.push_back(
          StampCfg{.stampID = place + 1, .type = StampAlbums::Kind(place), .star = StampAlbums::Stars(place)});
    for (int book = 0; book < kBooks; ++book)
      cfg.albumAward.push_back(std::int32_t(StampAlbums::BookCoins(book) / StampAlbums::kBaseCoins));
    cfg.shinyCollect.assign(std::begin(StampAlbums::kGoals), std::end(StampAlbums::kGoals));
    cfg.shinyColectTimes.assign(std::begin(StampAlbums::kGoalSpins), std::end(StampAlbums::kGoalSpins));
    for (const std::int64_t coins : StampAlbums::kRounds) cfg.roundAwardCoin.push_back(coins * worth);
    return cfg;
  }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    constexpr std::int32_t kPlugin = 6;
    Rsp_GetPlatInfo told;
    StampSystemCfg cfg{.shinyTimes = StampAlbums::kFurtherSpins};
    cfg.shinyStampTimes.assign(std::begin(StampAlbums::kFirstSpins), std::end(StampAlbums::kFirstSpins));
    for (const std::int32_t season : albums_.Seasons(player))
      cfg.stampSeasonCfg.push_back(SeasonCfg(season, albums_.QuarterOf(player, season), albums_.Worth(player)));
    told.cfg = PlatCommonCfg{.stampUnlockLv = StampAlbums::kUnlockLevel};
    told.cfg->stampSystemCfg = std::move(cfg);
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kPlugin, .needLv = StampAlbums::kUnlockLevel});
    // The game announces the new season to players who have played before it began.
    told.cfg->indepCfg = IndependentCfg{.stampSeasonFive = StampAlbums::Begin(albums_.Quarter(player)) * 1000};
    told.info = UserCommonInfo();
    told.info->userStampInfo = albums_.Standing(player);
    // Also sends the albums of past seasons, because players can still fill them.
    for (const std::int32_t season : albums_.Seasons(player)) {
      const bool isNow = season == albums_.Season(player);
      for (const auto& prop :
           StampAlbums::Props(season, isNow ? albums_.Counts(player) : albums_.Counts(player, season)))
        told.info->userPropInfo.push_back(StampAlbums::Prop(*prop));
    }
    return told;
  }

  StampAlbums albums_;
  const PlayerRecord<Rsp_GetStampHistory> log_{host_.players, "stamp log"};
  Rng rng_;
  // What test events want, by the player's ID: the numbers of the next stamps, and whose next spin brings stamps.
  std::map<std::int64_t, std::deque<std::int64_t>> wished_;
  std::set<std::int64_t> wishesSpin_;
};

}  // namespace

// These functions are in star_house.cpp and stars.cpp.
void AddStarHouse(const FeatureHost& host);
void AddStars(const FeatureHost& host);

namespace Stamps {
void Add(const FeatureHost& host) {
  host.gateway.Add<StampOffice>(host);
  AddStarHouse(host);
  AddStars(host);  // last, because it wraps StampOffice's function that opens packs
}
}  // namespace Stamps
