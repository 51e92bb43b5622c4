#include "gateway/features/quest/islands.h"

#include "api/goods_ids.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/rng.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace QuestSteps;

namespace {

constexpr std::int32_t kFirstCase =
    Define::C_Common::GoodsID::IslandGreenStamp;  // ID of the smallest travel case, a pack of stamps for the journey's
                                                  // album
constexpr std::int64_t kJackpot = 300'000,
                       kSectorCoins[Islands::kSectors] = {20'000, 50'000, 30'000, 80'000, 25'000, 60'000};

// Resets the island's wheel. At first, only the first sector pays the jackpot.
void NewWheel(NewIsland& island) {
  island.rouJPInfo.assign(std::size(kSectorCoins), 0);
  island.rouJPInfo[0] = 1;
}
bool RaisePrizes(NewIsland& island, const Player& player) {
  constexpr std::int64_t kSpinsOfJackpot = 10, kForSpin = 20'000;
  bool isMore = Raise(island.rouJpCoin, GiftFor(player, kJackpot * island.islandID, kSpinsOfJackpot));
  island.rouOtherCoin.resize(std::size(kSectorCoins));
  for (std::size_t sector = 0; sector < std::size(kSectorCoins); ++sector)
    isMore |= Raise(island.rouOtherCoin[sector],
                    GiftFor(player, kSectorCoins[sector] * island.islandID, kSectorCoins[sector] / kForSpin));
  return isMore;
}
std::int64_t ChestCoins(const Player& player, std::int32_t island, std::int32_t city) {
  constexpr std::int64_t kSpinsOfChest = 3;
  return island == kRookieIsland
             ? std::max(player.ScaleCoins(Islands::kRookieCoins * city), kSpinsOfChest * player.MinimumGift())
             : GiftFor(player, Islands::kBoxCoins * (kCities + city), kSpinsOfChest);
}

void AddAll(RewardInfo& all, const std::optional<RewardInfo>& more) {
  if (more)
    for (const auto& goods : GoodsLists::Of(*more)) AddTo(all, *goods);
}

// Adds the missions of a city, and returns the number of their stars.
std::int32_t AddMissions(const Player& player, Rsp_NewIslandQuest& cities, std::int32_t city) {
  std::int32_t stars = 0;
  for (MissionInfo& mission : MissionsOf(cities.islandRound, cities.islandID, city, player.proposedBet)) {
    stars += mission.point;
    cities.missionInfo.push_back(std::move(mission));
  }
  return stars;
}

}  // namespace

// --- Saved data ---

Islands::State Islands::Load(const Player& player) const {
  State journey = journey_.Of(player);
  if (journey->island.empty()) return Begin(player, 1);
  bool isMore = false;
  for (const auto& island : journey->island) isMore |= RaisePrizes(*island, player);
  if (isMore) Keep(player, *journey);
  return journey;
}
Islands::State Islands::CitiesOf(const Player& player, std::int32_t island) const {
  State cities = Island(island).Of(player);
  bool isMore = false;
  for (const auto& city : cities->city)
    if (!city->goods.empty()) isMore |= Raise(city->goods.front()->num, ChestCoins(player, island, city->cityID));
  if (isMore) KeepCities(player, *cities);
  return cities;
}
void Islands::KeepCities(const Player& player, const Rsp_NewIslandQuest& cities) const {
  Island(cities.islandID).Keep(player, cities);
}

// --- New rounds ---

Islands::State Islands::Begin(const Player& player, std::int32_t round) const {
  State journey = Rsp_NewIslandQuest{.lastIsland = 1, .islandRound = round, .lastCityID = 1};
  if (const State found = CitiesOf(player, kRookieIsland); !found || found->city.empty())
    BeginIsland(player, round, kRookieIsland);
  std::int32_t before = 0;
  for (std::int32_t id = 1; id <= kIslands; ++id) {
    const std::int32_t stars = BeginIsland(player, round, id);
    NewIsland island{.islandID = id,
                     .islandStatus = id == 1 ? kOpen : kLocked,
                     .islandStar = stars,
                     .starLimit = before,
                     .cityAllPlayed = 0,
                     .userIslandStar = 0,
                     .starRewardStatus = 0};
    before = stars / 2;
    for (std::int32_t spin = 1; spin <= kWheelSpins; ++spin)
      island.islandStarReward.push_back(NewIslandStarReward{.rouStar = stars * spin / kWheelSpins});
    NewWheel(island);
    RaisePrizes(island, player);
    journey->island.push_back(std::move(island));
  }
  Keep(player, *journey);
  return journey;
}
void Islands::Reach(const Player& player, std::int32_t island) const {
  const State cities = CitiesOf(player, island);
  const auto isNew = [](const auto& mission) { return mission->status == kRunning && mission->progress[0] == "0"; };
  if (!cities || cities->city.front()->cityStatus != kOpen || !std::ranges::all_of(cities->missionInfo, isNew)) return;
  cities->missionInfo.clear();
  for (const auto& city : cities->city) AddMissions(player, *cities, city->cityID);
  KeepCities(player, *cities);
}

// Creates an island with its cities, and returns the number of its stars.
std::int32_t Islands::BeginIsland(const Player& player, std::int32_t round, std::int32_t island) const {
  const auto machines = host_.tables.Machines();
  Rsp_NewIslandQuest cities{.islandID = island, .islandRound = round};
  const std::int32_t count = QuestSteps::CitiesOf(island);
  std::int32_t all = 0;
  for (std::int32_t i = 0; i < count; ++i) {
    const std::int32_t id = FirstCity(island) + i;
    const std::int32_t stars = AddMissions(player, cities, id);
    NewCity city{.cityStatus = i == 0 ? kOpen : kLocked,
                 .cityStar = 0,
                 .sceneID = machines.empty() ? 0 : machines[std::size_t(id - 1) % machines.size()]->scene,
                 .isCollect = 0,
                 .cityID = id,
                 .cityStarCfg = stars};
    // The last city of an island has no chest, except on the new players' island.
    if (island == kRookieIsland || i + 1 < count) city.goods = {GoodsLists::Coins(ChestCoins(player, island, id))};
    if (i + 1 < count && island != kRookieIsland) city.goods.push_back(GoodsLists::Thing(kFirstCase + i / 2, 1));
    cities.city.push_back(std::move(city));
    all += stars;
  }
  KeepCities(player, cities);
  return all;
}

std::vector<msg::Sub<MissionInfo>> Islands::Missions(const Rsp_NewIslandQuest& cities, std::int32_t city) {
  std::vector<msg::Sub<MissionInfo>> missions;
  std::ranges::copy_if(cities.missionInfo, std::back_inserter(missions),
                       [city](const auto& mission) { return mission->missionID % 1000 / 10 == city; });
  return missions;
}

// --- Rewards ---

bool Islands::IsOpened(const Rsp_NewIslandQuest& cities, std::size_t place) {
  return HasBit(cities.city[place]->isCollect, std::int64_t(place) + 1);
}
void Islands::Open(Rsp_NewIslandQuest& cities, std::size_t place) {
  for (const auto& city : cities.city) city->isCollect = city->isCollect | 2 << place;
}

double Islands::Gain(const Rsp_NewIslandQuest& journey) {
  constexpr double kGainPerRound = 0.1, kMaxGain = 1;
  return std::min(kMaxGain, kGainPerRound * (journey.islandRound - 1));
}

std::optional<RewardInfo> Islands::OpenChest(const Player& player, Rsp_NewIslandQuest& cities,
                                             std::size_t place) const {
  if (place >= cities.city.size()) return {};
  NewCity& city = *cities.city[place];
  const bool isNew = cities.islandID == kRookieIsland;
  if ((isNew ? city.cityStatus != kFinished : city.cityStar < 1) || IsOpened(cities, place) || city.goods.empty())
    return {};
  Open(cities, place);
  KeepCities(player, cities);
  RewardInfo reward;
  for (const auto& goods : city.goods) AddTo(reward, *goods);
  if (!isNew) reward.coin = std::llround(double(*reward.coin) * (1 + Gain(*Load(player))));
  return reward;
}

std::optional<RewardInfo> Islands::SpinWheel(NewIsland& island, std::size_t spin, int sector) {
  if (spin >= island.islandStarReward.size() || HasBit(island.starRewardStatus, std::int64_t(spin)) ||
      island.userIslandStar < island.islandStarReward[spin]->rouStar)
    return {};
  const bool isJackpot = island.rouJPInfo[std::size_t(sector)] == 1;
  const std::int64_t coins = isJackpot ? *island.rouJpCoin : island.rouOtherCoin[std::size_t(sector)];
  island.starRewardStatus = island.starRewardStatus | 1 << spin;
  if (isJackpot)
    NewWheel(island);
  else
    island.rouJPInfo[std::size_t(sector)] = 1;
  return RewardInfo{.coin = coins};
}

RewardInfo Islands::TakeAll(const Player& player, std::int32_t island, Rng& rng) const {
  RewardInfo all;
  if (const State cities = CitiesOf(player, island))
    for (std::size_t place = 0; place < cities->city.size(); ++place) AddAll(all, OpenChest(player, *cities, place));
  const State journey = Load(player);
  NewIsland& found = *journey->island[std::size_t(island - 1)];
  for (std::size_t spin = 0; spin < found.islandStarReward.size(); ++spin)
    AddAll(all, SpinWheel(found, spin, int(rng() % found.rouJPInfo.size())));
  Keep(player, *journey);
  return all;
}
