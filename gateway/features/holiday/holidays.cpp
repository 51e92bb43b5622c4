#include "gateway/features/holiday/holidays.h"

#include <sstream>

#include "base/texts.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/shop/shop_products.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"

using namespace PlatEvent;

namespace {

constexpr const char* kDates = "holiday dates";  // name under which the holiday's start and end are saved
constexpr std::int64_t kLength = 14 * kDayMillis;
constexpr std::int32_t kLevels = 30, kTracks = 3, kPointsPerLevel = 40;
constexpr std::int32_t kMissionPoints[] = {10, 10, 10, 20, 30};
// What a marble is worth, in coins.
constexpr std::int64_t kForMarble = 5'000;

Pass::Goods PassGoods(std::int32_t level, std::int32_t track) {
  constexpr std::int64_t kCoins[kTracks] = {5'000, 200'000, 400'000};
  if (level > kLevels && track == Pass::kFree) return {};
  if (level % 5 == 0 && track == Pass::kDiamond) return {GoodsLists::Diamonds(4 * level)};
  if (level % 5 == 0 || (track == Pass::kGold && level % 3 == 0))
    return {GoodsLists::Thing(Holidays::kSilverMarble, 2 + 3 * track)};
  return {GoodsLists::Coins(kCoins[track] * level)};
}

// Returns the value of all pass rewards of a track (free, gold or diamond), in cents. The prices are those of the
// store's smallest packs.
std::int32_t WorthOf(std::int32_t track) {
  constexpr std::int32_t kCoinPacks = 101, kDiamondPacks = 201;
  double cents = 0;
  for (std::int32_t level = 1; level <= kLevels; ++level)
    for (const auto& goods : PassGoods(level, track))
      for (const StorePack& pack : kStorePacks)
        if ((goods->type == GoodsLists::Coins(0).type && pack.showType == kCoinPacks) ||
            (goods->type == GoodsLists::Diamonds(0).type && pack.showType == kDiamondPacks))
          cents += double(*goods->num) / double(pack.amount) * pack.price * 100;
  return std::int32_t(cents);
}

PlayerRecord<UserHolidayData> Standing(const FeatureHost& host) { return {host.players, "holiday"}; }
msg::Sub<UserHolidayData> Load(const FeatureHost& host, const Player& player) {
  auto data = Standing(host).Known(player);
  if (data && data->passInfo) return data;
  UserPassInfo pass{.lv = 0, .exp = 0, .plusFlag = 0};
  for (std::int32_t track = 0; track < kTracks; ++track) {
    PassColStatus status{.passType = track, .upStatus = 0};
    status.colStatus.push_back(0);
    pass.allColStatus.push_back(std::move(status));
  }
  data = UserHolidayData{
      .freeCollectTime = 0, .passInfo = std::move(pass), .cumGoldMarble = 0, .goldStatus = 0, .marblePackGear = 1};
  for (const Holidays::Exchange& exchange : Holidays::kExchanges) data->ownLimitNum.push_back(exchange.limit);
  return data;
}

}  // namespace

const std::vector<Holidays::Exchange> Holidays::kExchanges = {
    {10, -1, [] { return GoodsLists::Coins(10 * kForMarble); }},
    {30, 20, [] { return GoodsLists::Coins(200'000); }},
    {40, 10, [] { return GoodsLists::Diamonds(20); }},
    {60, 5, [] { return GoodsLists::Timed(GoodsLists::kDoubleExp, std::chrono::minutes(30)); }},
    {60, 5, [] { return GoodsLists::Timed(GoodsLists::kDoubleCoin, std::chrono::minutes(30)); }},
    {80, 1, [] { return GoodsLists::Stamps(0, 3); }},
    {150, 1, [] { return GoodsLists::Stamps(1, 3); }},
    {200, 3, [] { return GoodsLists::Diamonds(120); }},
    {500, 1, [] { return GoodsLists::Coins(5'000'000); }},
};
const std::vector<Holidays::Milestone> Holidays::kMilestones = {
    {20, [] { return GoodsLists::Coins(150'000); }},    {60, [] { return GoodsLists::Diamonds(30); }},
    {150, [] { return GoodsLists::Coins(500'000); }},   {300, [] { return GoodsLists::Stamps(1, 3); }},
    {600, [] { return GoodsLists::Coins(2'500'000); }},
};

Holidays::Holidays(const FeatureHost& host)
    : pass(host,
           {.type = kPassType,
            .name = "Marble fest pass",
            .levels = kLevels,
            .tracks = kTracks,
            .points = [](std::int32_t level) { return level * kPointsPerLevel; },
            .goods = PassGoods,
            .greatEvery = 5,
            .portrait = {.level = 12, .prop = 41'017},
            .endless = {.last = kLevels * kPointsPerLevel, .step = 60},
            .followsBets = true},
           Pass::Place{.load = [host](const Player& player) { return Load(host, player)->passInfo; },
                       .keep =
                           [host](const Player& player, const Pass::Info& kept) {
                             const auto data = Load(host, player);
                             data->passInfo = kept;
                             Standing(host).Keep(player, *data);
                           }}),
      host_(host) {}

// --- Dates ---

Holidays::Dates Holidays::DatesOf(const Player& player) const {
  Dates dates;
  std::istringstream(host_.players.LoadValue(player.userID, kDates)) >> dates.start >> dates.end >> dates.joined;
  return dates;
}
Holidays::Dates Holidays::DatesOf(const Dates& holiday, Module module) {
  // Sales count from the player's own first day, so that late players don't miss them.
  const std::int64_t first = std::max(holiday.start, holiday.joined);
  const auto day = [&](int number) { return std::min(holiday.end, first + (number - 1) * kDayMillis); };
  if (module == kPiggySale) return {day(2), day(5)};
  if (module == kStoreSale) return {day(4), day(7)};
  return holiday;
}
void Holidays::SetDates(const Player& player, const Dates& dates) const {
  host_.players.SaveValue(player.userID, kDates, FormatText("{0} {1} {2}", dates.start, dates.end, dates.joined));
}
// Starts the holiday for the player, if it runs today.
void Holidays::BeginWhenDue(const Player& player) const {
  // The holiday only starts for a player if:
  //  - at least kMinDays days of it remain
  //  - the player's last holiday ended at least kPause days before this one begins
  constexpr std::int64_t kMinDays = 5, kPause = 14;
  const std::int64_t today = Calendar::DayOf(Now());
  const auto [first, end] = EventDays::FestAt(today);
  const Dates fest{.start = Calendar::Begin(first), .end = Calendar::Begin(end), .joined = Calendar::Begin(today)};
  if (Calendar::hasHolidays && EventDays::AreFor(player, today) && today >= first && today + kMinDays <= end &&
      DatesOf(player).end + kPause * kDayMillis <= fest.start)
    Begin(player, fest);
}
void Holidays::Begin(const Player& player, int day) const {
  const std::int64_t start = Now() / kHourMillis * kHourMillis - (day - 1) * kDayMillis;
  Begin(player, Dates{start, start + kLength});
}
void Holidays::Begin(const Player& player, const Dates& dates) const {
  SetDates(player, dates);
  Standing(host_).Forget(player);
  pass.Forget(player);
  for (const Thing thing : {kSilverMarble, kGoldMarble})
    if (const int left = host_.goods.Count(player, thing); left > 0) host_.goods.Add(player, thing, -left);
}

// --- The player's progress ---

msg::Sub<UserHolidayData> Holidays::Of(const Player& player) const { return Load(host_, player); }
void Holidays::Keep(const Player& player, const UserHolidayData& data) const { Standing(host_).Keep(player, data); }

void Holidays::AddPassPoints(const Player& player, std::int32_t points) const {
  if (Runs(player, kPass) && points > 0) pass.AddPoints(player, points);
}
void Holidays::FinishMission(const Player& player, std::int32_t place) const {
  if (place >= 0 && place < std::ssize(kMissionPoints)) AddPassPoints(player, kMissionPoints[place]);
}

std::int32_t Holidays::GoldMarblesOf(const MarbleSpinResult& shot) {
  constexpr std::int32_t kBig = 1;
  return shot.useSilverNum == 0 ? 0 : shot.result == kBig ? *shot.winGoldNum : *shot.lossGoldNum;
}
RewardInfo Holidays::TakeUnclaimed(const Player& player) const {
  RewardInfo left;
  const auto data = Of(player);
  if (data->spinResult) {
    const std::int32_t won = GoldMarblesOf(*data->spinResult);
    data->cumGoldMarble += won;
    host_.goods.Add(player, kGoldMarble, won);
    data->spinResult = {};
  }
  pass.For(player).Take(*data->passInfo, left);
  for (std::size_t place = 0; place < kMilestones.size(); ++place) {
    const std::int64_t bit = std::int64_t(2) << place;
    if (data->cumGoldMarble < kMilestones[place].goldMarbles || (data->goldStatus & bit) != 0) continue;
    data->goldStatus = data->goldStatus | bit;
    AddTo(left, Scaled(player, kMilestones[place].goods()));
  }
  Keep(player, *data);
  // Replaces marbles by coins, because marbles can't be played after the holiday.
  std::int64_t marbles = 0;
  std::erase_if(left.rewardGoods, [&](const auto& goods) {
    const bool isMarble = goods->id == kSilverMarble;
    if (isMarble) marbles += goods->num;
    return isMarble;
  });
  for (const Thing thing : {kSilverMarble, kGoldMarble})
    if (const int owned = host_.goods.Count(player, thing); owned > 0) {
      marbles += owned;
      host_.goods.Add(player, thing, -owned);
    }
  if (marbles > 0) AddTo(left, Scaled(player, GoodsLists::Coins(marbles * kForMarble)));
  return left;
}

// --- Configuration ---

GoodsCfg Holidays::Scaled(const Player& player, GoodsCfg goods) const {
  constexpr std::int32_t kCoins = 1;
  if (goods.type == kCoins) goods.num = goods.num * pass.For(player).times;
  return goods;
}
HolidayCfg Holidays::Config(const Player& player) const {
  const Dates dates = DatesOf(player);
  HolidayCfg config{.season = 1,
                    .startTime = dates.start,
                    .endTime = dates.end,
                    .lowPrice = WorthOf(Pass::kGold),
                    .highPrice = WorthOf(Pass::kDiamond)};
  for (std::int32_t module = kPass; module <= kMarbles; ++module) {
    const Dates open = DatesOf(dates, Module(module));
    config.moduleCfg.push_back(HolidayModuleCfg{.moduleID = module, .startTime = open.start, .endTime = open.end});
  }
  for (std::int32_t id = 0; const Exchange& exchange : kExchanges) {
    StoreExchangeCfg row{.id = ++id, .point = exchange.price, .limitNum = exchange.limit};
    row.cfg.push_back(Scaled(player, exchange.goods()));
    config.exchangeCfg.push_back(std::move(row));
  }
  for (std::int32_t level = 0; const Milestone& milestone : kMilestones) {
    GoldMarbleRewardCfg row{.goldLv = ++level, .goldNum = milestone.goldMarbles};
    row.reward.push_back(Scaled(player, milestone.goods()));
    config.goldMarbleReward.push_back(std::move(row));
  }
  config.marbleMulti.assign(std::begin(kMultipliers), std::end(kMultipliers));
  config.missionPassExp.assign(std::begin(kMissionPoints), std::end(kMissionPoints));
  config.passInfo = pass.For(player).Config(dates.start / 1000, dates.end / 1000);
  return config;
}
