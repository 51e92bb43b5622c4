#include "gateway/features/stamps/stamp_albums.h"

#include "base/numbers.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"

#include <chrono>

using namespace PlatEvent;

constexpr int kOldSeasons = 5;

int StampAlbums::Quarter(const Player& player) const {
  using namespace std::chrono;
  const year_month_day today(sys_days(days(Calendar::DayOf(host_.gateway.nowMillis()))));
  return int(today.year()) * 4 + int(unsigned(today.month()) - 1) / 3 + int(Number(player, kSeasonsAhead));
}
int StampAlbums::QuarterOf(const Player& player, std::int32_t season) const {
  return Quarter(player) - (Season(player) - season + kSeasons) % kSeasons;
}
std::vector<std::int32_t> StampAlbums::Seasons(const Player& player) const {
  std::vector<std::int32_t> seasons;
  for (int back = kSeasons - 1; back > 0; --back)
    if (const std::int32_t season = (Quarter(player) - back) % kSeasons + 1; !Counts(player, season).empty())
      seasons.push_back(season);
  seasons.push_back(Season(player));
  return seasons;
}
// Returns when a quarter of a year begins, in Unix seconds. `quarter`: 4 times the year, plus 0 to 3.
std::int64_t StampAlbums::Begin(int quarter) {
  using namespace std::chrono;
  return Calendar::Begin(sys_days(year(quarter / 4) / int(quarter % 4 * 3 + 1) / 1).time_since_epoch().count()) / 1000;
}
void StampAlbums::NextSeason(const Player& player) {
  host_.players.SaveValue(player.userID, kSeasonsAhead, std::to_string(Number(player, kSeasonsAhead) + 1));
}
UserStampInfo StampAlbums::Standing(const Player& player) const {
  UserStampInfo standing = std::move(*standing_.Of(player));
  const std::int32_t season = Season(player);
  // Players who fill their album start the next round, with an empty one. A new season begins with round 1.
  const int quarter = Quarter(player);
  const bool isOld = AlbumOf(season).Of(player)->season != quarter && standing.season == quarter % kOldSeasons + 1 &&
                     OldAlbum(player, quarter);
  if (standing.season != season && !isOld) standing.seasonRound = 1, standing.seasonReTime = 0;
  standing.section = kSection, standing.season = season, standing.seasonYear = quarter / 4;
  standing.freeTime = *standing.freeTime, standing.shinyCollect = *standing.shinyCollect;
  standing.shinyRewardSt = *standing.shinyRewardSt;
  return standing;
}
void StampAlbums::Keep(const Player& player, const UserStampInfo& standing) { standing_.Keep(player, standing); }
std::vector<std::int32_t> StampAlbums::Counts(const Player& player, std::int32_t season) const {
  // Seasons are numbered 1 to 4 each year. Last year's album with the same number doesn't count.
  const int quarter = QuarterOf(player, season);
  const auto saved = AlbumOf(season).Of(player);
  const auto album = saved->season == quarter ? saved : OldAlbum(player, quarter);
  if (!album || album->num.size() != StampRules::kAlbum) return {};
  return album->num;
}
msg::Sub<StampSeasonInfo> StampAlbums::OldAlbum(const Player& player, int quarter) const {
  for (const int season : {quarter % kSeasons + 1, quarter % kOldSeasons + 1}) {
    const PlayerRecord<StampSeasonInfo> album{host_.players, "stamps of season " + std::to_string(season)};
    if (auto saved = album.Of(player); saved->season == quarter) return saved;
  }
  return nullptr;
}
std::vector<std::int32_t> StampAlbums::Counts(const Player& player) const {
  std::vector<std::int32_t> counts = Counts(player, Season(player));
  counts.resize(StampRules::kAlbum);
  return counts;
}
std::vector<msg::Sub<StampProp>> StampAlbums::Props(std::int32_t season, const std::vector<std::int32_t>& counts) {
  std::vector<msg::Sub<StampProp>> props;
  for (std::int32_t place = 0; place < std::ssize(counts); ++place)
    props.push_back(StampProp{
        .stampSeason = season, .stampID = place + 1, .arrPos = place, .totalNum = counts[std::size_t(place)]});
  return props;
}
bool StampAlbums::IsFull(const std::vector<std::int32_t>& counts, int book) {
  const auto first = counts.begin() + book * StampRules::kInBook;
  return std::count(first, first + StampRules::kInBook, 0) == 0;
}
int StampAlbums::Shiny(const std::vector<std::int32_t>& counts) {
  int shiny = 0;
  for (int place = 0; place < std::ssize(counts); ++place)
    shiny += Kind(place) == StampRules::kShiny && counts[std::size_t(place)] > 0;
  return shiny;
}
void StampAlbums::Change(Player& player, std::int32_t season, const Changes& changes) {
  std::vector<std::int32_t> before = Counts(player, season);
  before.resize(StampRules::kAlbum);
  std::vector<std::int32_t> now = before;
  UserStampInfo standing = Standing(player);
  Rsp_PropInfo told{.type = 1};
  for (const auto& [place, by] : changes) {
    std::int32_t& count = now.at(std::size_t(place));
    count = std::max(0, count + by);
    if (by > 0 && Kind(place) == StampRules::kShiny)
      standing.shinyCollect += StampRules::SpinsFor(count, Stars(place), kFirstSpins, kFurtherSpins);
    told.prop.push_back(
        Prop({.stampSeason = season, .stampID = place + 1, .arrPos = place, .totalNum = count, .incrNum = by}));
  }
  standing.shinyCollect += StampRules::SpinsForGoals(Shiny(before), Shiny(now), kGoals, kGoalSpins);
  KeepCounts(player, season, now);
  GatewayClient* const client = host_.goods.ClientOf(player);
  if (client) client->Send(Lobby(GET_ALL_PROP_INFO), told);
  PayForBooks(player, client, season, before, now, standing);
  Keep(player, standing);
}
void StampAlbums::KeepCounts(const Player& player, const std::vector<std::int32_t>& counts) {
  KeepCounts(player, Season(player), counts);
}
void StampAlbums::KeepCounts(const Player& player, std::int32_t season, const std::vector<std::int32_t>& counts) {
  StampSeasonInfo album{.season = QuarterOf(player, season)};
  album.num = counts;
  AlbumOf(season).Keep(player, album);
}
PropInfo StampAlbums::Prop(const StampProp& prop) {
  constexpr std::int32_t kStamp = 1;
  return {.propType = kStamp, .data = msg::Serialize(prop)};
}
int StampAlbums::Stars(const std::vector<std::int32_t>& counts) {
  int stars = 0;
  for (int place = 0; place < std::ssize(counts); ++place)
    stars += std::max(0, counts[std::size_t(place)] - 1) * StampRules::StarsOf(Kind(place), Stars(place));
  return stars;
}
void StampAlbums::Pay(Player& player, std::int64_t coins, Players::BalanceReason why) {
  if (GatewayClient* const client = host_.goods.ClientOf(player)) return host_.players.Pay(*client, coins, why);
  player.coins = BoundedAdd(player.coins, coins);
  host_.players.Keep(player);
}
std::int64_t StampAlbums::Number(const Player& player, const char* note) const {
  return host_.players.Number(player.userID, note);
}
void StampAlbums::PayForBooks(Player& player, GatewayClient* client, std::int32_t season,
                              const std::vector<std::int32_t>& before, const std::vector<std::int32_t>& now,
                              UserStampInfo& standing) {
  Rsp_NotifyAlbumCollect notice{.section = kSection, .season = season, .all = 0};
  std::int64_t coins = 0;
  const std::int64_t worth = Worth(player);
  for (int book = 0; book < StampRules::kBooks; ++book)
    if (IsFull(now, book) && !IsFull(before, book)) {
      notice.albumList.push_back(book);
      notice.coins.push_back(BookCoins(book) * worth);
      coins += BookCoins(book) * worth;
    }
  if (notice.albumList.empty()) return;
  if (std::ranges::count(now, 0) == 0) {
    // Only the current season's album has rounds. Albums of past seasons pay as in round 1.
    const bool isNow = season == standing.season;
    const auto round = std::size_t(isNow ? std::clamp(*standing.seasonRound, 1, int(std::size(kRounds))) : 1);
    notice.all = 1, notice.seasonCoins = kRounds[round - 1] * worth;
    if (isNow) standing.seasonReTime = host_.gateway.nowMillis() + kDayMillis;
    coins += notice.seasonCoins;
  }
  notice.seasonReTime = *standing.seasonReTime, notice.seasonRound = *standing.seasonRound;
  Pay(player, coins, Players::BalanceReason::ShownLater);
  if (client) client->Send(Lobby(NOTIFY_ALBUM_COLLECT), notice);
}
