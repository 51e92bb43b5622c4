// The journey over islands. Each city is a machine with missions, which bring stars.

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/pass.h"
#include "gateway/features/quest/islands.h"
#include "gateway/features/quest/quest_rank.h"
#include "gateway/features/quest/quest_season.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using namespace PlatEvent;
using namespace QuestSteps;

namespace {

namespace GoodsID = Define::C_Common::GoodsID;
constexpr MessageId kWithMission{302, 3005};
// Names of saved values. kKnown: set once the player has seen the cities of an island
constexpr const char *kPass = "quest pass", *kSeason = "quest season", *kKnown = "quest known";
constexpr std::int32_t kUnlockLevel = 12, kFeatureID = 7, kProgress = 4, kSkipTicket = GoodsID::Skip,
                       kDoubleSpin = GoodsID::DoubleSpin;
constexpr std::int32_t kPassType = 4, kPassLevels = 20, kStarsPerLevel = 4, kFirstPass = 711;
constexpr auto kPassScene = std::int32_t(ItemSceneID::NewIsland);
constexpr std::int32_t kPassTicket = GoodsID::IslandGoldPassExchange,
                       kForFree = 5;  // five of these tickets open the gold track for free
enum Asked : std::int32_t { kAll = 1, kCitiesOf, kCity, kRestart };
enum Award : std::int32_t { kChest = 1, kSpinOfWheel };

Pass::Goods PassGoods(std::int32_t level, std::int32_t track) {
  constexpr std::int64_t kCoins[] = {20'000, 100'000, 250'000};
  constexpr std::int32_t kFirstCase = GoodsID::IslandGreenStamp,
                         kGoldCase = GoodsID::IslandGoldStamp;  // cases with stamps for the journey's album
  constexpr std::int32_t kTicketAt[] = {4, 7, 12, 14, 18};
  if (track == Pass::kFree && std::ranges::count(kTicketAt, level) > 0) return {GoodsLists::Thing(kPassTicket, 1)};
  if (level % 5 != 0) return {GoodsLists::Coins(kCoins[track] * level)};
  if (track != Pass::kDiamond) return {GoodsLists::Thing(kFirstCase + 2 * track, 1)};
  return {level % 10 == 0 ? GoodsLists::Thing(kGoldCase, 1) : GoodsLists::Diamonds(level * 4)};
}

class Journey : public FeaturePart {
 public:
  explicit Journey(const FeatureHost& host)
      : FeaturePart(host),
        islands_(host),
        pass_(host,
              {.type = kPassType,
               .name = "Quest",
               .levels = kPassLevels,
               .tracks = 3,
               .points = [](std::int32_t level) { return level * kStarsPerLevel; },
               .goods = PassGoods,
               .followsBets = true},
              kPass),
        rng_(host.seed) {
    Answer(GET_NEW_ISLAND_CITY_INFO, &Journey::Tell);
    OnSpin(&Journey::Count);
    Answer(COLLECT_NEW_ISLAND_REWARD, kChest, &Journey::OpenChest);
    Answer(COLLECT_NEW_ISLAND_REWARD, kSpinOfWheel, &Journey::SpinWheel);
    Answer(SKIP_NEW_ISLAND_MISSION, &Journey::Skip);
    Answer<Req_IslandPass>(GET_NEW_ISLAND_PASS, [this](GatewayClient& client, Player& player, const auto&) {
      client.Send(Lobby(GET_NEW_ISLAND_PASS), Rsp_IslandPass{.islandPassInfo = pass_.Of(player)});
    });
    Answer<Req_CollectPassAward>(
        COLLECT_PASS_AWARD, kPassType,
        [this](GatewayClient& client, Player& player, const auto& request) { pass_.Collect(client, player, request); });
    Answer(UNLOCK_GOLD_PASS, &Journey::UnlockForTickets);
    Answer<Req_GetRankList>(
        GET_RANK_LIST, QuestRank::kType, [this](GatewayClient& client, Player& player, const auto&) {
          client.Send(Lobby(GET_RANK_LIST), QuestRank::List(player, pass_.Of(player)->exp, QuestSeason::EndAt(Now()),
                                                            pass_.For(player).times));
        });
    Sell();
    Before(GET_PLAT_INFO, &Journey::CheckSeason);
    TellAtLogin(&Journey::AtLogin);
    AddWishes();
  }
  void Left(GatewayClient& client) override { playing_.erase(&client); }
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id == MessageId{vexosdk::CMD_ID_ENTER_TABLE})
      // Forgets the last machine's city. If the new machine belongs to a city, the game's next message says so.
      playing_.erase(&client);
    if (message.id == kWithMission) HearCity(client, message.body);
    FeaturePart::Overheard(client, message);
  }

 private:
  using State = Islands::State;
  struct Place {
    std::int32_t island = 0, city = 0;
  };
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  void HearCity(GatewayClient& client, const std::string& request) {
    const Player* const player = host_.players.Of(client);
    const auto place = msg::Parse<Slot2::Req_EnterExtra>(request);
    if (!player || !place) return;
    if (place->cityID <= 0) return void(playing_.erase(&client));
    playing_[&client] = {*place->islandID, *place->cityID};
    host_.players.SaveValue(player->userID, kKnown, "1");
  }

  Rsp_GetPlatInfo AtLogin(const Player& player) {
    const State journey = islands_.Load(player);
    const bool isNew = IsNew(player);
    islands_.Reach(player, isNew ? kRookieIsland : *journey->lastIsland);
    const std::int64_t lastBox = islands_.CitiesOf(player, kRookieIsland)->city.back()->goods.front()->num;
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{
        .islandToolGear = 3,
        .islandBootCfg = IslandBootCfg{.coin = lastBox},
        .newIslandPassInfo = pass_.For(player).Config(QuestSeason::StartAt(Now()), QuestSeason::EndAt(Now())),
        .islandRankCfg = QuestRank::Config(pass_.For(player).times)};
    told.cfg->newIslandPassInfo->recommendGear = 1;
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kFeatureID, .needLv = kUnlockLevel});
    told.info = UserCommonInfo{
        .newIslandPassInfo = pass_.Of(player),
        .userAbInfo = UserABInfo{.islandAB = 1, .oldNewAB = 1},
        .userNewIslandInfo = UserNewIslandInfo{.lastIslandID = isNew ? kRookieIsland : *journey->lastIsland,
                                               .lastCityID = *journey->lastCityID}};
    told.info->userIndepInfo = UserIndepInfo{.newQuestDeadline = isNew ? Deadline(player) : 0};
    return told;
  }

  // Returns when the new players' island closes, in milliseconds, or 0 while the player can still open a chest there.
  std::int64_t Deadline(const Player& player) const {
    if (const State cities = islands_.CitiesOf(player, kRookieIsland))
      for (std::size_t place = 0; place < cities->city.size(); ++place)
        if (cities->city[place]->cityStatus == kFinished && !Islands::IsOpened(*cities, place)) return 0;
    return (player.createTime + kWeekSeconds) * 1000;
  }
  void TellDeadline(GatewayClient& client, const Player& player) const {
    client.Send(Lobby(PROMPT_USER_NEW_QUEST_LINE), Rsp_newQuestLine{.deadLine = Deadline(player)});
  }
  bool IsNew(const Player& player) {
    const State cities = islands_.CitiesOf(player, kRookieIsland);
    if (!cities || Islands::IsOpened(*cities, cities->city.size() - 1)) return false;
    if (const std::int64_t end = Deadline(player); end > 0 && Now() * 1000 >= end) return false;
    // Players who have already made progress on the journey don't get the new players' island.
    const State journey = islands_.CitiesOf(player, 1);
    return std::ranges::all_of(journey->missionInfo, [](const auto& mission) { return mission->progress[0] == "0"; });
  }

  // --- The pass, and packs with tickets ---

  void UnlockForTickets(GatewayClient& client, Player& player, const Req_UnlockGoldPass& request) {
    // If the pass is already open, the game has missed the reply, and repeats its request.
    const bool isOwned = pass_.Has(player, Pass::kGold);
    if (request.passType != kPassType || (!isOwned && host_.goods.Count(player, kPassTicket) < kForFree)) return;
    if (!isOwned) {
      host_.goods.Add(player, kPassTicket, -kForFree);
      pass_.Open(player, Pass::kGold);
    }
    client.Send(Lobby(UNLOCK_GOLD_PASS), Rsp_UnlockGoldPass{.passType = kPassType, .passInfo = pass_.Of(player)});
  }

  void Sell() {
    constexpr auto kShopScene = std::int32_t(ItemSceneID::Island);
    constexpr std::int32_t kFirstPack = 731;
    const auto sell = [this](std::int32_t place, std::int32_t showType, double price, Pass::Track track,
                             std::int32_t tickets) {
      ProductInfo product{.itemID = kFirstPass + place, .showType = showType, .scene = kPassScene, .price = price};
      product.goods.push_back(GoodsLists::VipPointsFor(price));
      const auto isOwned = [this, track](Player& player) {
        CheckSeason(player);  // the season may have ended during the payment
        return pass_.Has(player, track);
      };
      host_.store.Sell(
          std::move(product),
          [this, track, tickets, isOwned](Purchase& purchase) {
            if (!isOwned(purchase.player)) host_.goods.Add(purchase.player, kPassTicket, -tickets);
            pass_.Open(purchase, track);
          },
          isOwned);
    };
    sell(0, 201, 4.99, Pass::kGold, 0);
    sell(1, 301, 9.99, Pass::kDiamond, 0);
    for (const auto& [tickets, price] : {std::pair(1, 3.99), {2, 2.99}, {3, 1.99}, {4, 0.99}})
      sell(1 + tickets, 100, price, Pass::kGold, tickets);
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

  // --- Replies ---

  void Tell(GatewayClient& client, Player& player, const Req_NewIslandQuest& request) {
    if (request.type == kCitiesOf) host_.players.SaveValue(player.userID, kKnown, "1");
    if (request.type == kAll) {
      CheckSeason(player);
      TellResult(client, player);
    }
    State journey = islands_.Load(player);
    if (request.type == kRestart && journey->allIslandCityPlayed == 1) {
      SendLeft(player);
      journey = islands_.Begin(player, journey->islandRound + 1);
    }
    const bool isLocked = request.islandID < 1 || request.islandID > kIslands ||
                          journey->island[std::size_t(request.islandID - 1)]->islandStatus == kLocked;
    const bool isNew = request.islandID.has() && request.islandID == kRookieIsland;
    const std::int32_t id = isNew ? kRookieIsland : isLocked ? *journey->lastIsland : *request.islandID;
    const State cities = islands_.CitiesOf(player, id);
    if (!cities) return;
    // The city whose progress the game shows beside the reels. For new players, this is their open city.
    const auto open = std::ranges::find(cities->city, kOpen, [](const auto& city) { return *city->cityStatus; });
    const std::int32_t lastCity = isNew && open != cities->city.end() ? *(*open)->cityID : *journey->lastCityID;
    Rsp_NewIslandQuest answer{.type = *request.type,
                              .lastIsland = *journey->lastIsland,
                              .islandID = id,
                              .islandRound = *journey->islandRound,
                              .allIslandCityPlayed = *journey->allIslandCityPlayed,
                              .roundGain = Islands::Gain(*journey),
                              .lastCityID = lastCity,
                              .islandAB = 1,
                              .oldNewAB = 1};
    if (request.type == kCity) {
      answer.cityID = *request.cityIndexID;
      answer.missionInfo = Islands::Missions(*cities, request.cityIndexID);
      if (!isNew) answer.island = {journey->island[std::size_t(id - 1)]};
    } else {
      answer.city = cities->city;
    }
    if (request.type == kAll) answer.island = journey->island;
    client.Send(Lobby(GET_NEW_ISLAND_CITY_INFO), answer);
  }

  // --- In a machine ---

  // Counts a spin for the missions of the player's current city.
  void Count(GatewayClient& client, Player& player, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    const auto place = playing_.find(&client);
    const bool isVisit = place != playing_.end();
    if (!isVisit && host_.players.Number(player.userID, kKnown) == 0) return;
    const State cities = islands_.CitiesOf(player, isVisit ? place->second.island : Reached(player));
    if (!cities) return;
    const auto city = std::ranges::find_if(cities->city, [&](const auto& each) {
      return each->sceneID == machine.scene &&
             (isVisit ? each->cityID == place->second.city : each->cityStatus == kOpen);
    });
    if (city == cities->city.end()) return;
    auto did = MissionCounts::Of(machine, spin);
    if (isVisit && spin.curFeature == Slot2::FEATURE_MAIN_GAME && host_.goods.Count(player, kDoubleSpin) > 0) {
      host_.goods.Add(player, kDoubleSpin, -1);
      for (auto& [event, count] : did) count *= 2;
    }
    std::vector<msg::Sub<MissionInfo>> moved;
    std::int32_t stars = 0;
    for (const auto& mission : Islands::Missions(*cities, (*city)->cityID)) {
      const auto step = did.find(mission->eventID);
      if (mission->status != kRunning || step == did.end() || step->second <= 0) continue;
      const std::int64_t target = std::stoll(mission->target[0]);
      const std::int64_t progress = std::min<std::int64_t>(target, std::stoll(mission->progress[0]) + step->second);
      mission->progress[0] = std::to_string(progress);
      if (progress == target) mission->status = kCounted, stars += mission->point;
      moved.push_back(mission);
    }
    if (moved.empty()) return;
    Advance(client, player, *cities, **city, stars);
    if (isVisit) TellMissions(client, moved);
  }

  void Advance(GatewayClient& client, const Player& player, Rsp_NewIslandQuest& cities, NewCity& city,
               std::int32_t stars) {
    if (stars > 0) AddStars(player, cities, city, stars);
    islands_.KeepCities(player, cities);
    if (cities.islandID == kRookieIsland && city.cityStatus == kFinished) TellDeadline(client, player);
  }
  static void TellMissions(GatewayClient& client, const std::vector<msg::Sub<MissionInfo>>& moved) {
    Update_UserMissionInfo news;
    for (const auto& mission : moved) {
      // The game adds the mission's stars itself when it receives kDone.
      MissionSpeed speed{.type = kProgress,
                         .eventID = *mission->eventID,
                         .missionID = *mission->missionID,
                         .status = mission->status == kCounted ? kDone : kRunning,
                         .depth = *mission->depth};
      speed.target = mission->target;
      speed.progress = mission->progress;
      news.speed.push_back(std::move(speed));
    }
    client.Send(Lobby(MISSION_UPDATE), news);
  }

  void AddStars(const Player& player, Rsp_NewIslandQuest& cities, NewCity& city, std::int32_t stars) {
    city.cityStar += stars;
    const auto missions = Islands::Missions(cities, city.cityID);
    if (std::ranges::all_of(missions, [](const auto& each) { return each->status == kCounted; }))
      city.cityStatus = kFinished;
    const bool isNew = cities.islandID == kRookieIsland;
    for (std::size_t i = 1; i < cities.city.size(); ++i)
      if ((isNew ? cities.city[i - 1]->cityStatus == kFinished : cities.city[i - 1]->cityStar > 0) &&
          cities.city[i]->cityStatus == kLocked)
        cities.city[i]->cityStatus = kOpen;

    if (isNew) return;
    const State journey = islands_.Load(player);
    NewIsland& island = *journey->island[std::size_t(cities.islandID - 1)];
    island.userIslandStar += stars;
    const auto isPlayed = [](const auto& each) { return each->cityStar > 0; };
    island.cityAllPlayed = std::ranges::all_of(cities.city, isPlayed);
    if (cities.islandID < kIslands && island.cityAllPlayed == 1) {
      NewIsland& next = *journey->island[std::size_t(*cities.islandID)];
      if (next.islandStatus == kLocked && island.userIslandStar >= next.starLimit) {
        next.islandStatus = kOpen;
        journey->lastIsland = *next.islandID;
        islands_.Reach(player, next.islandID);
      }
    }
    const bool isAll = std::ranges::all_of(journey->island, [](const auto& each) { return each->cityAllPlayed == 1; });
    journey->allIslandCityPlayed = isAll;
    journey->lastCityID = *city.cityID;
    islands_.Keep(player, *journey);
    pass_.AddPoints(player, stars);
    for (const auto& hear : host_.players.onQuestStars) hear(player, stars);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send(
          Lobby(RANK_COMMON_POINT_OUT),
          RankCommonAddPoint{.rankType = QuestRank::kType, .point = stars, .userPoint = *pass_.Of(player)->exp});
  }

  void Skip(GatewayClient& client, Player& player, const Req_SkipIslandMission& request) {
    const auto place = playing_.find(&client);
    const State cities = place == playing_.end() ? nullptr : islands_.CitiesOf(player, place->second.island);
    if (!cities) return Refuse(client, SKIP_NEW_ISLAND_MISSION);
    for (const auto& mission : Islands::Missions(*cities, place->second.city)) {
      if (mission->missionID != request.missionID || mission->status != kRunning ||
          host_.goods.Count(player, kSkipTicket) < mission->point)
        continue;
      host_.goods.Add(player, kSkipTicket, -mission->point);
      mission->progress = mission->target;
      mission->status = kCounted;
      client.Send(Lobby(SKIP_NEW_ISLAND_MISSION), Rsp_SkipIslandMission{.cost = *mission->point});
      const auto city =
          std::ranges::find(cities->city, place->second.city, [](const auto& each) { return *each->cityID; });
      Advance(client, player, *cities, **city, mission->point);
      return TellMissions(client, {mission});
    }
    Refuse(client, SKIP_NEW_ISLAND_MISSION);
  }

  // --- Rewards ---

  void OpenChest(GatewayClient& client, Player& player, const Req_NewIslandAward& request) {
    Rsp_NewIslandAward answer{.type = kChest, .islandID = *request.islandID, .statusRewardId = *request.rewardID};
    const State cities = islands_.CitiesOf(player, request.islandID);
    if (auto reward = cities ? islands_.OpenChest(player, *cities, std::size_t(request.rewardID - 1)) : std::nullopt) {
      host_.goods.Give(player, *reward);
      answer.reward = std::move(*reward);
      if (request.islandID == kRookieIsland) TellDeadline(client, player);
    }
    client.Send(Lobby(COLLECT_NEW_ISLAND_REWARD), answer);
  }

  void SpinWheel(GatewayClient& client, Player& player, const Req_NewIslandAward& request) {
    const State journey = islands_.Load(player);
    const auto at = std::size_t(request.islandID - 1);
    if (at >= journey->island.size()) return;
    NewIsland& island = *journey->island[at];
    const auto wished = wishedSectors_.extract(player.userID);
    const int sector = wished ? wished.mapped() : int(rng_() % island.rouJPInfo.size());
    Rsp_NewIslandAward answer{
        .type = kSpinOfWheel, .islandID = *request.islandID, .statusRewardId = *request.rewardID, .index = sector};
    if (auto reward = Islands::SpinWheel(island, std::size_t(*request.rewardID), sector)) {
      islands_.Keep(player, *journey);
      host_.goods.Give(player, *reward);
      answer.reward = std::move(*reward);
    }
    answer.statusStar = *island.starRewardStatus;
    answer.rouJPInfo = island.rouJPInfo;
    client.Send(Lobby(COLLECT_NEW_ISLAND_REWARD), answer);
  }

  // --- Seasons ---

  // Returns the rewards of all unopened chests and unused wheel spins, and marks them as paid.
  RewardInfo Left(const Player& player) {
    RewardInfo left;
    for (std::int32_t island = 1; island <= kIslands; ++island)
      for (const auto& goods : GoodsLists::Of(islands_.TakeAll(player, island, rng_))) AddTo(left, *goods);
    return left;
  }
  void SendLeft(const Player& player) { Mailbox(host_).SendLeft(player, "Quest", Left(player)); }

  void CheckSeason(const Player& player) {
    const std::int64_t now = QuestSeason::StartAt(Now()), last = host_.players.Number(player.userID, kSeason);
    if (!Calendar::HasFollowed(now * 1000, last * 1000)) return;
    host_.players.SaveValue(player.userID, kSeason, std::to_string(now));
    if (last != 0) EndSeason(player);
  }
  // Ends the season, and saves the player's place in the ranking. If the result of an earlier season is still unseen,
  // sends its reward by mail.
  void EndSeason(const Player& player) {
    if (const std::int32_t stars = pass_.Of(player)->exp; stars > 0) {
      if (const auto before = result_.Known(player); before && before->rankReward)
        Mailbox(host_).SendLeft(player, "Quest ranking", *before->rankReward);
      result_.Keep(player, QuestRank::ResultOf(player, stars, pass_.For(player).times));
    }
    pass_.End(player, Left(player));
    islands_.Begin(player, 1);
  }
  void TellResult(GatewayClient& client, Player& player) {
    const auto end = result_.Known(player);
    if (!end) return;
    result_.Forget(player);
    if (end->rankReward) host_.goods.Give(player, *end->rankReward);
    client.Send(Lobby(RANK_COMMON_END), *end);
  }

  // --- Wishes: test events that change the player's progress ---

  void AddWishes() {
    // Finishes the new players' island, so that the journey is open.
    OnWish("journey", [this](Player& player, const Wish&) {
      islands_.Load(player);
      const State cities = islands_.CitiesOf(player, kRookieIsland);
      for (std::size_t place = 0; place < cities->city.size(); ++place)
        cities->city[place]->cityStatus = kFinished, Islands::Open(*cities, place);
      islands_.KeepCities(player, *cities);
    });
    // Restarts the journey in the given round.
    OnWish("journey round",
           [this](Player& player, const Wish& wish) { islands_.Begin(player, std::int32_t(wish.Number(0, 2))); });
    // Finishes the given number of cities on the player's current island.
    OnWish("cities", [this](Player& player, const Wish& wish) { FinishCities(player, std::size_t(wish.Number())); });
    // In each open city, one more spin completes the given number of missions.
    OnWish("cities near", [this](Player& player, const Wish& wish) {
      const State cities = islands_.CitiesOf(player, Reached(player));
      if (!cities) return;
      for (const auto& mission : cities->missionInfo)
        if (mission->status == kRunning && mission->order < wish.Number())
          mission->progress[0] = std::to_string(std::stoll(mission->target[0]) - 1);
      islands_.KeepCities(player, *cities);
    });
    OnWish("island wheel", [this](Player& player, const Wish& wish) {
      wishedSectors_[player.userID] = std::clamp(int(wish.Number()), 0, Islands::kSectors - 1);
    });
    OnWish("pass tickets",
           [this](Player& player, const Wish& wish) { host_.goods.Add(player, kPassTicket, int(wish.Number())); });
    // Ends the season, with the player in the given place of the ranking.
    OnWish("journey ends", [this](Player& player, const Wish& wish) {
      const auto pass = pass_.Of(player);
      pass->exp = QuestRank::StarsFor(std::int32_t(wish.Number(0, 3)));
      pass_.Change(player, pass);
      EndSeason(player);
    });
    OnWish("skips",
           [this](Player& player, const Wish& wish) { host_.goods.Add(player, kSkipTicket, int(wish.Number())); });
  }
  std::int32_t Reached(const Player& player) {
    const State journey = islands_.Load(player);
    return IsNew(player) ? kRookieIsland : *journey->lastIsland;
  }
  void FinishCities(const Player& player, std::size_t count) {
    const State cities = islands_.CitiesOf(player, Reached(player));
    if (!cities) return;
    for (std::size_t i = 0; i < std::min(count, cities->city.size()); ++i) {
      NewCity& city = *cities->city[i];
      std::int32_t stars = 0;
      for (const auto& mission : Islands::Missions(*cities, city.cityID)) {
        if (mission->status != kRunning) continue;
        mission->progress = mission->target;
        mission->status = kCounted;
        stars += mission->point;
      }
      if (stars > 0) AddStars(player, *cities, city, stars);
    }
    islands_.KeepCities(player, *cities);
  }

  const Islands islands_;
  const PlayerRecord<Rsp_RankCommonEnd> result_{host_.players, "quest result"};
  Pass pass_;
  Rng rng_;
  std::map<std::int64_t, int> wishedSectors_;  // where the wheel stops next, by the player's ID
  // island and city of each player who entered a machine from an island
  std::map<const GatewayClient*, Place> playing_;
};

}  // namespace

// Defined in travel_stamps.cpp.
void AddTravelStamps(const FeatureHost& host);

namespace Quest {
void Add(const FeatureHost& host) {
  host.gateway.Add<Journey>(host);
  AddTravelStamps(host);
}
}  // namespace Quest
