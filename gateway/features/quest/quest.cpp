// The island journey. Each city is a machine with missions of its own. They bring stars: these open the next island,
// turn its wheel, and make the levels of a pass and a place in the ranking. Who comes back from a city for the first
// time with stars gets its chest.

#include "gateway/features/quest/quest_pass.h"
#include "gateway/features/quest/quest_steps.h"
#include "protocol/Mission.msg.h"
#include "protocol/Rank.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace QuestSteps;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr MessageId kWithMission{302, 3005};
constexpr const char *kJourney = "quest", *kIsland = "quest island ";       // both a Rsp_NewIslandQuest
constexpr const char *kSeason = "quest season", *kResult = "quest result";  // when it began; a Rsp_RankCommonEnd
constexpr std::int32_t kUnlockLevel = 12, kOnTheRoad = 7, kProgress = 4, kSkipTicket = 100001, kDoubleSpin = 100002;
constexpr std::int32_t kFirstCase = 30008;  // of the album, the smallest one
constexpr std::int32_t kPassTicket = 30012, kForFree = 5;
constexpr std::int32_t kRank = 102, kPassScene = 15, kFirstPass = 711;
constexpr std::int32_t kBestStars = 90, kStarsApart = 6;  // of the others in the ranking
constexpr std::int64_t kBoxCoins = 200'000;               // in the first chest or box; more in each next one
constexpr std::int64_t kPool = 50'000'000, kFirstOther = 910'000;
constexpr std::int64_t kJackpot = 3'000'000, kSectorCoins[] = {200'000, 500'000, 300'000, 800'000, 250'000, 600'000};
enum Asked : std::int32_t { kAll = 1, kCitiesOf, kCity, kAnew };
enum Award : std::int32_t { kChest = 1, kSpinOfWheel };

class Journey : public MessageTable {
 public:
  explicit Journey(const FeatureHost& host) : host_(host), pass_(host), chance_(host.seed) {
    On<Req_NewIslandQuest>(Private(GET_NEW_ISLAND_CITY_INFO), [this](GatewayClient& client, const auto& request) {
      if (Player* const player = host_.players.Of(client)) Tell(client, *player, request);
    });
    On<Slot2::Req_EnterExtra>(kWithMission, [this](GatewayClient& client, const auto& request) {
      if (request.cityID > 0)
        playing_[&client] = {*request.islandID, *request.cityID};
      else
        playing_.erase(&client);
    });
    host.tables.OnAnswer([this](GatewayClient& client, const SlotMachine& machine, Slot2::Rsp_Spin& spin, bool isNew) {
      if (isNew) Count(client, machine, spin);
    });
    On<Req_NewIslandAward>(Private(COLLECT_NEW_ISLAND_REWARD), [this](GatewayClient& client, const auto& request) {
      Player* const player = host_.players.Of(client);
      if (player && request.type == kChest) OpenChest(client, *player, request);
      if (player && request.type == kSpinOfWheel) SpinWheel(client, *player, request);
    });
    On<Req_SkipIslandMission>(Private(SKIP_NEW_ISLAND_MISSION), [this](GatewayClient& client, const auto& request) {
      if (Player* const player = host_.players.Of(client)) Skip(client, *player, request.missionID);
    });
    On<Req_IslandPass>(Private(GET_NEW_ISLAND_PASS), [this](GatewayClient& client, const auto&) {
      if (const Player* const player = host_.players.Of(client))
        client.Send(Private(GET_NEW_ISLAND_PASS), Rsp_IslandPass{.islandPassInfo = pass_.Of(*player)});
    });
    On<Req_UnlockGoldPass>(Private(UNLOCK_GOLD_PASS), [this](GatewayClient& client, const auto& request) {
      const Player* const player = host_.players.Of(client);
      if (!player || request.passType != QuestPass::kType || host_.goods.Count(*player, kPassTicket) < kForFree) return;
      host_.goods.Add(*player, kPassTicket, -kForFree);
      pass_.Unlock(*player, QuestPass::kGold);
      client.Send(Private(UNLOCK_GOLD_PASS),
                  Rsp_UnlockGoldPass{.passType = QuestPass::kType, .passInfo = pass_.Of(*player)});
    });
    Sell();
    host.gateway.additions.emplace(Private(GET_PLAT_INFO),
                                   [this](const GatewayClient& client) { return AtLogin(client); });
    AddWishes();
  }

  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id == Private(COLLECT_PASS_AWARD)) return CollectPass(client, message);
    if (message.id != Private(GET_RANK_LIST)) return MessageTable::Received(client, message);
    const auto request = msg::Parse<Req_GetRankList>(message.body);
    const Player* const player = host_.players.Of(client);
    if (!player || !request || request->rankType != kRank) return false;
    client.Send(message.id, Ranking(*player));
    return true;
  }
  void Left(GatewayClient& client) override { playing_.erase(&client); }

 private:
  using Kept = msg::Sub<Rsp_NewIslandQuest>;
  struct Place {
    std::int32_t island = 0, city = 0;
  };

  std::string AtLogin(const GatewayClient& client) {
    const Player* const player = host_.players.Of(client);
    if (!player) return "";
    CheckSeason(*player);
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.islandToolGear = 3,
                             .islandBootCfg = IslandBootCfg{.coin = 3 * kBoxCoins},
                             .newIslandPassInfo = pass_.Config(),
                             .islandRankCfg = RankRewards()};
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kOnTheRoad, .needLv = kUnlockLevel});
    const Kept journey = Load(*player);
    const bool isNew = IsNew(*player);
    told.info = UserCommonInfo{
        .newIslandPassInfo = pass_.Of(*player),
        .userAbInfo = UserABInfo{.islandAB = 1, .oldNewAB = 1},
        .userNewIslandInfo = UserNewIslandInfo{.lastIslandID = isNew ? kRookieIsland : *journey->lastIsland,
                                               .lastCityID = *journey->lastCityID}};
    told.info->userIndepInfo = UserIndepInfo{.newQuestDeadline = isNew ? Deadline(*player) : 0};
    return msg::Serialize(told);
  }

  // New players have an island of their own for a week, or until its last box is open. 0: there is no end, for a box
  // that he has won still waits.
  std::int64_t Deadline(const Player& player) {
    constexpr std::int64_t kWeek = 7 * 86'400;
    const auto waits = [](const auto& city) { return city->cityStatus == kFinished && city->isCollect == 0; };
    const Kept cities = LoadIsland(player, kRookieIsland);
    return cities && std::ranges::any_of(cities->city, waits) ? 0 : (player.createTime + kWeek) * 1000;
  }
  void TellDeadline(GatewayClient& client, const Player& player) {
    client.Send(Private(PROMPT_USER_NEW_QUEST_LINE), Rsp_newQuestLine{.deadLine = Deadline(player)});
  }
  bool IsNew(const Player& player) {
    const Kept cities = LoadIsland(player, kRookieIsland);
    if (!cities || cities->city.back()->isCollect != 0) return false;
    if (const std::int64_t end = Deadline(player); end > 0 && host_.gateway.nowMillis() >= end) return false;
    constexpr std::int64_t kGrown = 30;  // who has not begun it by then needs it no more
    return player.level < kGrown || cities->city.front()->cityStar > 0;
  }

  // --- The pass, and what helps on the way ---

  // Other passes are collected by the same message.
  bool CollectPass(GatewayClient& client, const GatewayMessage& message) {
    const auto request = msg::Parse<Req_CollectPassAward>(message.body);
    Player* const player = host_.players.Of(client);
    if (!player || !request || request->type != QuestPass::kType) return false;
    RewardInfo reward;
    if (pass_.Collect(*player, request->lv, request->plus, reward)) host_.goods.Give(*player, reward);
    client.Send(message.id, GoodsLists::Collected(QuestPass::kType, std::move(reward)));
    return true;
  }

  void Sell() {
    constexpr std::int32_t kShopScene = 4, kFirstPack = 731;
    const auto sell = [this](std::int32_t place, std::int32_t showType, double price, QuestPass::Track track,
                             std::int32_t tickets) {
      ProductInfo product{.itemID = kFirstPass + place, .showType = showType, .scene = kPassScene, .price = price};
      product.goods.push_back(GoodsLists::VipPointsFor(price));
      host_.store.Sell(std::move(product), [this, track, tickets](Purchase& purchase) {
        host_.goods.Add(purchase.player, kPassTicket, -tickets);
        pass_.Unlock(purchase.player, track);
      });
    };
    sell(0, 201, 4.99, QuestPass::kGold, 0);
    sell(1, 301, 9.99, QuestPass::kDiamond, 0);
    for (const auto& [tickets, price] : {std::pair(1, 3.99), {2, 2.99}, {3, 1.99}, {4, 0.99}})
      sell(1 + tickets, 100, price, QuestPass::kGold, tickets);
    const struct {
      double price;
      std::int32_t skips, doubles;
      std::int64_t coins;
    } packs[] = {{1.99, 3, 20, 1'000'000}, {4.99, 8, 60, 3'000'000}, {9.99, 20, 150, 8'000'000}};
    for (std::int32_t i = 0; i < std::ssize(packs); ++i) {
      ProductInfo pack{.itemID = kFirstPack + i, .showType = 2 + i, .scene = kShopScene, .price = packs[i].price};
      pack.goods.push_back(Pro_GoodsInfo{.id = kSkipTicket, .type = 1, .num = packs[i].skips});
      pack.goods.push_back(Pro_GoodsInfo{.id = kDoubleSpin, .type = 1, .num = packs[i].doubles});
      pack.goods.push_back(GoodsLists::SoldCoins(packs[i].coins));
      pack.goods.push_back(GoodsLists::VipPointsFor(packs[i].price));
      host_.store.Sell(std::move(pack));
    }
  }

  // --- What is kept of a player ---

  Kept Load(const Player& player) {
    if (auto kept = msg::Parse<Rsp_NewIslandQuest>(host_.players.Note(player.userID, kJourney));
        kept && !kept->island.empty())
      return kept;
    return Begin(player, 1);
  }
  void Keep(const Player& player, const Rsp_NewIslandQuest& journey) {
    host_.players.SetNote(player.userID, kJourney, msg::Serialize(journey));
  }
  Kept LoadIsland(const Player& player, std::int32_t island) {
    return msg::Parse<Rsp_NewIslandQuest>(host_.players.Note(player.userID, kIsland + std::to_string(island)));
  }
  void KeepIsland(const Player& player, std::int32_t island, const Rsp_NewIslandQuest& cities) {
    host_.players.SetNote(player.userID, kIsland + std::to_string(island), msg::Serialize(cities));
  }

  Kept Begin(const Player& player, std::int32_t round) {
    Kept journey = Rsp_NewIslandQuest{.lastIsland = 1, .islandRound = round, .lastCityID = 1};
    if (const Kept his = LoadIsland(player, kRookieIsland); !his || his->city.empty())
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
                       .starRewardStatus = 0,
                       .rouJpCoin = kJackpot * id};
      before = stars / 2;
      for (std::int32_t spin = 1; spin <= kWheelSpins; ++spin)
        island.islandStarReward.push_back(NewIslandStarReward{.rouStar = stars * spin / kWheelSpins});
      NewWheel(island);
      journey->island.push_back(std::move(island));
    }
    Keep(player, *journey);
    return journey;
  }
  static void NewWheel(NewIsland& island) {
    island.rouJPInfo.assign(std::size(kSectorCoins), 0);
    island.rouJPInfo[0] = 1;
    island.rouOtherCoin.clear();
    for (const std::int64_t coins : kSectorCoins) island.rouOtherCoin.push_back(coins * island.islandID);
  }
  // Tells how many stars there are on it.
  std::int32_t BeginIsland(const Player& player, std::int32_t round, std::int32_t island) {
    const auto machines = host_.tables.Machines();
    Rsp_NewIslandQuest cities{.islandID = island, .islandRound = round};
    std::int32_t all = 0;
    for (std::int32_t i = 0; i < CitiesOf(island); ++i) {
      const std::int32_t id = FirstCity(island) + i;
      std::int32_t stars = 0;
      for (MissionInfo& mission : MissionsOf(round, island, id, player.level)) {
        stars += mission.point;
        cities.missionInfo.push_back(std::move(mission));
      }
      NewCity city{.cityStatus = i == 0 ? kOpen : kLocked,
                   .cityStar = 0,
                   .sceneID = machines.empty() ? 0 : machines[std::size_t(id - 1) % machines.size()]->scene,
                   .isCollect = 0,
                   .cityID = id,
                   .cityStarCfg = stars};
      // The last one's is the wheel.
      if (i + 1 < CitiesOf(island) || island == kRookieIsland) city.goods = {GoodsLists::Coins(kBoxCoins * id)};
      if (i + 1 < CitiesOf(island) && island != kRookieIsland)
        city.goods.push_back(GoodsLists::Thing(kFirstCase + i / 2, 1));
      cities.city.push_back(std::move(city));
      all += stars;
    }
    KeepIsland(player, island, cities);
    return all;
  }

  static auto IsOf(std::int32_t city) {
    return [city](const msg::Sub<MissionInfo>& mission) { return mission->missionID % 1000 / 10 == city; };
  }
  static std::vector<msg::Sub<MissionInfo>> Missions(const Rsp_NewIslandQuest& cities, std::int32_t city) {
    std::vector<msg::Sub<MissionInfo>> missions;
    std::ranges::copy_if(cities.missionInfo, std::back_inserter(missions), IsOf(city));
    return missions;
  }

  // By how much chests pay more than those of the first round.
  static double Gain(const Rsp_NewIslandQuest& journey) {
    constexpr double kEachRound = 0.1, kMost = 1;
    return std::min(kMost, kEachRound * (journey.islandRound - 1));
  }

  // --- Answers ---

  void Tell(GatewayClient& client, Player& player, const Req_NewIslandQuest& request) {
    if (request.type == kAll) {
      CheckSeason(player);
      TellResult(client, player);
    }
    Kept journey = Load(player);
    if (request.type == kAnew && journey->allIslandCityPlayed == 1) journey = Begin(player, journey->islandRound + 1);
    const bool isLocked = request.islandID < 1 || request.islandID > kIslands ||
                          journey->island[std::size_t(request.islandID - 1)]->islandStatus == kLocked;
    const bool isNew = request.islandID == kRookieIsland && IsNew(player);
    const std::int32_t id = isNew                              ? kRookieIsland
                            : isLocked || request.type == kAll ? *journey->lastIsland
                                                               : *request.islandID;
    const Kept cities = LoadIsland(player, id);
    if (!cities) return;
    Rsp_NewIslandQuest answer{.type = *request.type,
                              .lastIsland = isNew ? kRookieIsland : *journey->lastIsland,
                              .islandID = id,
                              .islandRound = *journey->islandRound,
                              .allIslandCityPlayed = *journey->allIslandCityPlayed,
                              .roundGain = Gain(*journey),
                              .lastCityID = *journey->lastCityID,
                              .islandAB = 1,
                              .oldNewAB = 1};
    if (request.type == kCity) {
      answer.cityID = *request.cityIndexID;
      answer.missionInfo = Missions(*cities, request.cityIndexID);
    } else {
      answer.city = cities->city;
    }
    if (request.type == kAll) answer.island = journey->island;
    client.Send(Private(GET_NEW_ISLAND_CITY_INFO), answer);
  }

  // --- In a machine ---

  void Count(GatewayClient& client, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    const auto place = playing_.find(&client);
    Player* const player = host_.players.Of(client);
    if (place == playing_.end() || !player) return;
    const Kept cities = LoadIsland(*player, place->second.island);
    if (!cities) return;
    const auto city =
        std::ranges::find(cities->city, place->second.city, [](const auto& each) { return *each->cityID; });
    if (city == cities->city.end() || (*city)->sceneID != machine.scene) return;
    auto did = Done(spin);
    if (spin.curFeature == Slot2::FEATURE_MAIN_GAME && host_.goods.Count(*player, kDoubleSpin) > 0) {
      host_.goods.Add(*player, kDoubleSpin, -1);
      for (auto& [event, count] : did) count *= 2;
    }
    std::vector<msg::Sub<MissionInfo>> moved;
    std::int32_t stars = 0;
    for (const auto& mission : Missions(*cities, place->second.city)) {
      const auto step = did.find(mission->eventID);
      if (mission->status != kRunning || step == did.end() || step->second <= 0) continue;
      const std::int64_t target = std::stoll(mission->target[0]);
      const std::int64_t progress = std::min<std::int64_t>(target, std::stoll(mission->progress[0]) + step->second);
      mission->progress[0] = std::to_string(progress);
      if (progress == target) mission->status = kCounted, stars += mission->point;
      moved.push_back(mission);
    }
    if (!moved.empty()) Advance(client, *player, *cities, **city, moved, stars);
  }

  void Advance(GatewayClient& client, const Player& player, Rsp_NewIslandQuest& cities, NewCity& city,
               const std::vector<msg::Sub<MissionInfo>>& moved, std::int32_t stars) {
    if (stars > 0) AddStars(player, cities, city, stars);
    KeepIsland(player, cities.islandID, cities);
    if (cities.islandID == kRookieIsland && city.cityStatus == kFinished) TellDeadline(client, player);
    Update_UserMissionInfo news;
    for (const auto& mission : moved) {
      // The game counts them itself, and shows what they bring.
      MissionSpeed speed{.type = kProgress,
                         .eventID = *mission->eventID,
                         .missionID = *mission->missionID,
                         .status = mission->status == kCounted ? kDone : kRunning,
                         .depth = *mission->depth};
      speed.target = mission->target;
      speed.progress = mission->progress;
      news.speed.push_back(std::move(speed));
    }
    client.Send(Private(MISSION_UPDATE), news);
  }

  void AddStars(const Player& player, Rsp_NewIslandQuest& cities, NewCity& city, std::int32_t stars) {
    city.cityStar += stars;
    const auto missions = Missions(cities, city.cityID);
    if (std::ranges::all_of(missions, [](const auto& each) { return each->status == kCounted; }))
      city.cityStatus = kFinished;
    const bool isNew = cities.islandID == kRookieIsland;
    for (std::size_t i = 1; i < cities.city.size(); ++i)
      if ((isNew ? cities.city[i - 1]->cityStatus == kFinished : cities.city[i - 1]->cityStar > 0) &&
          cities.city[i]->cityStatus == kLocked)
        cities.city[i]->cityStatus = kOpen;

    if (isNew) return;
    const Kept journey = Load(player);
    NewIsland& island = *journey->island[std::size_t(cities.islandID - 1)];
    island.userIslandStar += stars;
    const auto isPlayed = [](const auto& each) { return each->cityStar > 0; };
    island.cityAllPlayed = std::ranges::all_of(cities.city, isPlayed);
    if (cities.islandID < kIslands && island.cityAllPlayed == 1) {
      NewIsland& next = *journey->island[std::size_t(*cities.islandID)];
      if (next.islandStatus == kLocked && island.userIslandStar >= next.starLimit) {
        next.islandStatus = kOpen;
        journey->lastIsland = *next.islandID;
      }
    }
    const bool isAll = std::ranges::all_of(journey->island, [](const auto& each) { return each->cityAllPlayed == 1; });
    journey->allIslandCityPlayed = isAll;
    journey->lastCityID = *city.cityID;
    Keep(player, *journey);
    pass_.AddStars(player, stars);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send(Private(RANK_COMMON_POINT_OUT),
                   RankCommonAddPoint{.rankType = kRank, .point = stars, .userPoint = *pass_.Of(player)->exp});
  }

  void Skip(GatewayClient& client, const Player& player, std::int32_t missionID) {
    const auto place = playing_.find(&client);
    const Kept cities = place == playing_.end() ? nullptr : LoadIsland(player, place->second.island);
    if (!cities) return;
    for (const auto& mission : Missions(*cities, place->second.city)) {
      if (mission->missionID != missionID || mission->status != kRunning ||
          host_.goods.Count(player, kSkipTicket) < mission->point)
        continue;
      host_.goods.Add(player, kSkipTicket, -mission->point);
      mission->progress = mission->target;
      mission->status = kCounted;
      client.Send(Private(SKIP_NEW_ISLAND_MISSION), Rsp_SkipIslandMission{.cost = *mission->point});
      const auto city =
          std::ranges::find(cities->city, place->second.city, [](const auto& each) { return *each->cityID; });
      return Advance(client, player, *cities, **city, {mission}, mission->point);
    }
    client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = SKIP_NEW_ISLAND_MISSION, .code = kNothingThere});
  }

  // --- What it brings ---

  void OpenChest(GatewayClient& client, Player& player, const Req_NewIslandAward& request) {
    Rsp_NewIslandAward answer{.type = kChest, .islandID = *request.islandID, .statusRewardId = *request.rewardID};
    const Kept cities = LoadIsland(player, request.islandID);
    const auto index = std::size_t(request.rewardID - 1);
    if (cities && index < cities->city.size()) {
      NewCity& city = *cities->city[index];
      const std::int32_t bit = 1 << request.rewardID;
      const bool isDue = request.islandID == kRookieIsland ? city.cityStatus == kFinished : city.cityStar > 0;
      if (isDue && (city.isCollect & bit) == 0 && !city.goods.empty()) {
        city.isCollect = city.isCollect | bit;
        KeepIsland(player, request.islandID, *cities);
        RewardInfo reward;
        for (const auto& goods : city.goods) AddTo(reward, *goods);
        if (request.islandID != kRookieIsland)
          reward.coin = std::llround(double(*reward.coin) * (1 + Gain(*Load(player))));
        host_.goods.Give(player, reward);
        answer.reward = std::move(reward);
        if (request.islandID == kRookieIsland) TellDeadline(client, player);
      }
    }
    client.Send(Private(COLLECT_NEW_ISLAND_REWARD), answer);
  }

  // A sector that was won carries the jackpot from then on.
  void SpinWheel(GatewayClient& client, Player& player, const Req_NewIslandAward& request) {
    const Kept journey = Load(player);
    const auto at = std::size_t(request.islandID - 1);
    if (at >= journey->island.size()) return;
    NewIsland& island = *journey->island[at];
    Rsp_NewIslandAward answer{.type = kSpinOfWheel, .islandID = *request.islandID, .statusRewardId = *request.rewardID};
    const auto level = std::size_t(*request.rewardID);
    const bool isDue = level < island.islandStarReward.size() &&
                       !HasBit(island.starRewardStatus, std::int64_t(level)) &&
                       island.userIslandStar >= island.islandStarReward[level]->rouStar;
    const int sector = wishedSector_ ? *std::exchange(wishedSector_, {}) : int(chance_() % island.rouJPInfo.size());
    answer.index = sector;
    if (isDue) {
      const bool isJackpot = island.rouJPInfo[std::size_t(sector)] == 1;
      RewardInfo reward{.coin = isJackpot ? *island.rouJpCoin : island.rouOtherCoin[std::size_t(sector)]};
      island.starRewardStatus = island.starRewardStatus | 1 << level;
      if (isJackpot)
        NewWheel(island);
      else
        island.rouJPInfo[std::size_t(sector)] = 1;
      Keep(player, *journey);
      host_.goods.Give(player, reward);
      answer.reward = std::move(reward);
    }
    answer.statusStar = *island.starRewardStatus;
    answer.rouJPInfo = island.rouJPInfo;
    client.Send(Private(COLLECT_NEW_ISLAND_REWARD), answer);
  }

  // --- The ranking ---

  static RankIslandPointCfg RankRewards() {
    RankIslandPointCfg cfg{.prizePool = kPool};
    const struct {
      std::vector<std::int32_t> places;
      double percent;
    } tiers[] = {{{1}, 10}, {{2}, 6}, {{3}, 4}, {{4, 10}, 1}, {{11, 20}, 0.5}};
    for (const auto& tier : tiers) {
      RankIslandPointRewardCfg row{.bonusPool = tier.percent};
      row.rank = tier.places;
      cfg.pointsReward.push_back(std::move(row));
    }
    return cfg;
  }
  Rsp_GetRankList Ranking(const Player& player) const {
    constexpr const char* kNames[] = {"Marco", "Ines", "Olaf", "Priya", "Quentin", "Rosa", "Sven",
                                      "Talia", "Umar", "Vera", "Wim",   "Xenia",   "Yuki", "Zora"};
    constexpr std::int32_t kFirstPicture = 10;
    std::vector<msg::Sub<UserRankPointsInfo>> all;
    for (std::int32_t i = 0; i < std::ssize(kNames); ++i)
      all.push_back(UserRankPointsInfo{.userID = kFirstOther + i,
                                       .score = kBestStars - i * kStarsApart,
                                       .nickName = kNames[i],
                                       .picUrl = std::to_string(kFirstPicture + i),
                                       .picUrl2 = "1"});
    const msg::Sub<UserRankPointsInfo> own = UserRankPointsInfo{.userID = player.userID,
                                                                .score = std::int64_t(*pass_.Of(player)->exp),
                                                                .nickName = player.nickName,
                                                                .picUrl = player.picUrl,
                                                                .picUrl2 = player.picUrl2,
                                                                .frame = std::int32_t(player.frame)};
    all.push_back(own);
    std::ranges::stable_sort(all, std::greater<>(), [](const auto& each) { return std::int64_t(*each->score); });
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->rank = std::int32_t(i + 1);
    all.push_back(own);  // his own stands once more at the end
    Rsp_GetRankList list{.rankType = kRank,
                         .deadLine = pass_.SeasonEnd() * std::int64_t(1000),
                         .attachMsg = msg::Serialize(RankIslandAttachMsg{.coin = kPool})};
    list.rankInfoList = std::move(all);
    list.userRankInfo = own;
    return list;
  }

  // --- Seasons ---

  void CheckSeason(const Player& player) {
    const std::string now = std::to_string(pass_.SeasonStart());
    const std::string last = host_.players.Note(player.userID, kSeason);
    if (last == now) return;
    host_.players.SetNote(player.userID, kSeason, now);
    if (!last.empty()) EndSeason(player);
  }
  // All begins anew. What his place has won waits until he opens the map.
  void EndSeason(const Player& player) {
    if (pass_.Of(player)->exp > 0) {
      const Rsp_GetRankList last = Ranking(player);
      const std::int32_t place = last.userRankInfo->rank;
      Rsp_RankCommonEnd end{
          .rankType = kRank, .rank = place, .attachMsg = msg::Serialize(RankIslandAttachMsg{.coin = kPool})};
      end.lastRankInfo = last.rankInfoList;
      end.lastRankInfo.pop_back();
      const RankIslandPointCfg rewards = RankRewards();
      for (const auto& tier : rewards.pointsReward)
        if (place >= tier->rank.front() && place <= tier->rank.back())
          end.rankReward = RewardInfo{.coin = std::int64_t(double(kPool) * tier->bonusPool / 100)};
      host_.players.SetNote(player.userID, kResult, msg::Serialize(end));
    }
    pass_.Begin(player);
    Begin(player, 1);
  }
  void TellResult(GatewayClient& client, Player& player) {
    const auto end = msg::Parse<Rsp_RankCommonEnd>(host_.players.Note(player.userID, kResult));
    if (!end || !end->rankType.has()) return;
    host_.players.SetNote(player.userID, kResult, "");
    if (end->rankReward) host_.goods.Give(player, *end->rankReward);
    client.Send(Private(RANK_COMMON_END), *end);
  }

  // --- Wishes ---

  void AddWishes() {
    // The island of new players is over.
    host_.events.On("journey", [this](GatewayClient& client, const Wish&) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      Load(*player);
      const Kept cities = LoadIsland(*player, kRookieIsland);
      for (const auto& city : cities->city) city->cityStatus = kFinished, city->isCollect = 1;
      KeepIsland(*player, kRookieIsland, *cities);
    });
    // It was restarted, and this is that round.
    host_.events.On("journey round", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client)) Begin(*player, std::int32_t(wish.Number(0, 2)));
    });
    // So many cities of the island that he has reached are finished.
    host_.events.On("cities", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client)) FinishCities(*player, std::size_t(wish.Number()));
    });
    // One spin is missing to so many missions of each open city.
    host_.events.On("cities near", [this](GatewayClient& client, const Wish& wish) {
      const Player* const player = host_.players.Of(client);
      const Kept cities = player ? LoadIsland(*player, Reached(*player)) : nullptr;
      if (!cities) return;
      for (const auto& mission : cities->missionInfo)
        if (mission->status == kRunning && mission->order < wish.Number())
          mission->progress[0] = std::to_string(std::stoll(mission->target[0]) - 1);
      KeepIsland(*player, *cities->islandID, *cities);
    });
    host_.events.On("island wheel", [this](GatewayClient&, const Wish& wish) {
      wishedSector_ = std::clamp(int(wish.Number()), 0, int(std::size(kSectorCoins)) - 1);
    });
    host_.events.On("pass tickets", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client))
        host_.goods.Add(*player, kPassTicket, int(wish.Number()));
    });
    // A season has ended, and he was at that place.
    host_.events.On("journey ends", [this](GatewayClient& client, const Wish& wish) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const auto pass = pass_.Of(*player);
      pass->exp = kBestStars + 1 - std::int32_t(wish.Number(0, 3) - 1) * kStarsApart;
      pass_.Change(*player, pass);
      EndSeason(*player);
    });
    host_.events.On("skips", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client))
        host_.goods.Add(*player, kSkipTicket, int(wish.Number()));
    });
  }
  std::int32_t Reached(const Player& player) {
    const Kept journey = Load(player);
    return IsNew(player) ? kRookieIsland : *journey->lastIsland;
  }
  void FinishCities(const Player& player, std::size_t count) {
    const Kept cities = LoadIsland(player, Reached(player));
    if (!cities) return;
    for (std::size_t i = 0; i < std::min(count, cities->city.size()); ++i) {
      NewCity& city = *cities->city[i];
      std::int32_t stars = 0;
      for (const auto& mission : Missions(*cities, city.cityID)) {
        if (mission->status != kRunning) continue;
        mission->progress = mission->target;
        mission->status = kCounted;
        stars += mission->point;
      }
      if (stars > 0) AddStars(player, *cities, city, stars);
    }
    KeepIsland(player, cities->islandID, *cities);
  }

  static constexpr std::int32_t kNothingThere = 2;
  const FeatureHost host_;
  const QuestPass pass_;
  Chance chance_;
  std::optional<int> wishedSector_;
  std::map<const GatewayClient*, Place> playing_;  // the city of the machine in which he sits
};

}  // namespace

// In a file of its own.
void AddTravelStamps(const FeatureHost& host);

namespace Quest {
void Add(const FeatureHost& host) {
  host.gateway.Add<Journey>(host);
  AddTravelStamps(host);
}
}  // namespace Quest
