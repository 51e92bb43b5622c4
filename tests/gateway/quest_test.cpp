// The quest's journey: its stars, its album, and its ranking.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/Mail.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "rules/travel_stamps.h"

using namespace PlatEvent;

namespace {

constexpr int kIslands = 4, kCities = 6, kSkip = 100'001, kDoubleSpin = 100'002;
enum Status { kLocked, kOpen, kFinished };

struct QuestRules : FeaturesTest {
  QuestRules() {
    now = 1'760'000'000;
    ServerPlayer().level = 20, ServerPlayer().coins = 100'000'000;
    Reconnect();
    Wish("journey\n");
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
  }
  const Rsp_NewIslandQuest& Map() { return Ask({.type = 1, .islandID = 1}); }
  const Rsp_NewIslandQuest& Island(int island) { return Ask({.type = 2, .islandID = island}); }
  const Rsp_NewIslandQuest& City(int island, int city) {
    return Ask({.type = 3, .islandID = island, .cityIndexID = city});
  }
  const Rsp_NewIslandQuest& Ask(const Req_NewIslandQuest& what) {
    Say(GET_NEW_ISLAND_CITY_INFO, what);
    return *map_.operator->();
  }
  void GoTo(int island, int city) {
    Module<GFW_Table>().SendGameMessage(CMD_ENTER_EXTRA, Req_EnterExtra{.islandID = island, .cityID = city});
    RunFor(0.1);
  }
  // Collects a prize, and returns its coins. `type` is 1 for a chest, and 2 for a spin of the wheel.
  std::int64_t Take(int type, int island, int which) {
    const std::int64_t before = ServerPlayer().coins;
    Say(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = type, .islandID = island, .rewardID = which});
    return ServerPlayer().coins - before;
  }
  void Hold(int thing, int count) { goods.Add(ServerPlayer(), thing, count - goods.Count(ServerPlayer(), thing)); }

  LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  LastSaid<Rsp_NewIslandAward> taken{COLLECT_NEW_ISLAND_REWARD};

 private:
  LastSaid<Rsp_NewIslandQuest> map_{GET_NEW_ISLAND_CITY_INFO};
};

// New players stay on an island of their own for a week. Then the journey over the other islands begins.
TEST_F(QuestRules, NewPlayersHaveTheirOwnIslandForAWeek) {
  const auto isNew = [this] {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return told->info->userNewIslandInfo->lastIslandID == 0;
  };
  players->SaveValue(ServerPlayer().userID, "quest island 0", "");
  players->SaveValue(ServerPlayer().userID, "quest", "");
  ServerPlayer().createTime = now, ServerPlayer().level = 32;
  EXPECT_TRUE(isNew());
  now += 7 * kDaySeconds - 1;
  EXPECT_TRUE(isNew());
  Wish("cities 1\n");
  EXPECT_EQ(*Island(0).lastCityID, 2) << "the game requests the missions of the open city";
  ServerPlayer().createTime = now;
  const PlayerRecord<Rsp_NewIslandQuest> first(*players, "quest island 1");
  const auto cities = first.Of(ServerPlayer());
  cities->missionInfo.front()->progress[0] = "1";
  first.Keep(ServerPlayer(), *cities);
  EXPECT_FALSE(isNew());
}

// Plays the whole first round: the first mission of each city, then the second ones, and so on.
TEST_F(QuestRules, StarsOpenCitiesIslandsChestsAndWheels) {
  const LastSaid<Rsp_IslandPass> pass(GET_NEW_ISLAND_PASS);
  int all = 0;
  for (int island = 1; island <= kIslands; ++island) {
    std::vector<int> stars(kCities), left(kCities);
    const auto check = [&](const std::string& when) {
      const auto& cities = Island(island).city;
      for (std::size_t i = 0; i < kCities; ++i) {
        const int status = stars[i] > 0 && left[i] == 0 ? kFinished : i == 0 || stars[i - 1] > 0 ? kOpen : kLocked;
        EXPECT_EQ(*cities.at(i)->cityStatus, status) << when << ", city " << i;
        EXPECT_EQ(*cities.at(i)->cityStar, stars[i]);
      }
      const auto& map = Map();
      const NewIsland& current = *map.island.at(std::size_t(island - 1));
      const int sum = std::accumulate(stars.begin(), stars.end(), 0);
      EXPECT_EQ(*current.userIslandStar, sum);
      const bool isPlayed = std::ranges::count(stars, 0) == 0;
      EXPECT_EQ(*map.allIslandCityPlayed, isPlayed && island == kIslands);
      if (island == kIslands) return;
      const NewIsland& next = *map.island.at(std::size_t(island));
      EXPECT_EQ(*next.islandStatus, isPlayed && sum >= next.starLimit ? kOpen : kLocked) << when;
      EXPECT_EQ(*map.lastIsland, next.islandStatus == kOpen ? island + 1 : island);
      EXPECT_EQ(*next.starLimit, current.islandStar / 2);
    };
    std::vector<std::vector<msg::Sub<MissionInfo>>> missions;
    for (int place = 0; place < kCities; ++place) {
      const int city = Island(island).city.at(std::size_t(place))->cityID;
      missions.push_back(City(island, city).missionInfo);
      left[std::size_t(place)] = int(missions.back().size());
    }
    check("before");
    for (std::size_t order = 0; order < 3; ++order)
      for (std::size_t i = 0; i < kCities; ++i) {
        if (order >= missions[i].size()) continue;
        const MissionInfo& mission = *missions[i][order];
        if (order == 0) EXPECT_EQ(Take(1, island, int(i) + 1), 0) << "a chest without any star";
        GoTo(island, Island(island).city.at(i)->cityID);
        Hold(kSkip, mission.point - 1);
        Say(SKIP_NEW_ISLAND_MISSION, Req_SkipIslandMission{.missionID = *mission.missionID});
        check("not paid");
        Hold(kSkip, mission.point + 1);
        for (int asked = 0; asked < 2; ++asked)
          Say(SKIP_NEW_ISLAND_MISSION, Req_SkipIslandMission{.missionID = *mission.missionID});
        EXPECT_EQ(goods.Count(ServerPlayer(), kSkip), 1);
        stars[i] += mission.point, all += mission.point, --left[i];
        check("mission " + std::to_string(*mission.missionID));
      }

    const msg::Sub<Rsp_NewIslandQuest> before = msg::Clone(Island(island));
    for (int place = 1; place <= kCities; ++place) {
      const auto& chest = before->city.at(std::size_t(place - 1))->goods;
      EXPECT_EQ(chest.empty(), place == kCities) << "the last city has the wheel instead";
      EXPECT_EQ(Take(1, island, place), chest.empty() ? 0 : *chest.front()->num);
      EXPECT_EQ(Take(1, island, place), 0) << "paid once";
    }
    // Once the player has won a sector of the wheel, this sector shows the jackpot, until the jackpot is won.
    std::vector<int> jackpots{1, 0, 0, 0, 0, 0};
    for (int spin = 0; spin < 6; ++spin) {
      const int sector = std::array{3, 5, 3, 0, 0, 1}[std::size_t(spin)];
      const NewIsland& wheel = *Map().island.at(std::size_t(island - 1));
      const bool isJackpot = jackpots[std::size_t(sector)] == 1;
      const std::int64_t prize = isJackpot ? *wheel.rouJpCoin : wheel.rouOtherCoin.at(std::size_t(sector));
      Wish("island wheel " + std::to_string(sector) + "\n");
      EXPECT_EQ(Take(2, island, spin), prize);
      EXPECT_EQ(Take(2, island, spin), 0) << "paid once";
      if (isJackpot)
        jackpots = {1, 0, 0, 0, 0, 0};
      else
        jackpots[std::size_t(sector)] = 1;
      EXPECT_TRUE(std::ranges::equal(taken->rouJPInfo, jackpots)) << spin;
    }
    Say(GET_NEW_ISLAND_PASS, Req_IslandPass());
    EXPECT_EQ(*pass->islandPassInfo->exp, all);
    EXPECT_EQ(*pass->islandPassInfo->lv, std::min(20, all / 4));
  }
}

// Only spins in the city's machine count. With a boost, a spin counts twice, and uses up the boost.
TEST_F(QuestRules, MissionsCountSpinsInTheirCity) {
  constexpr int kSpins = 1, kBets = 4, kWins = 5;
  for (const int city : {1, 2}) {
    const int scene = Island(1).city.at(std::size_t(city - 1))->sceneID;
    std::map<int, std::int64_t> due;
    const auto play = [&](std::int64_t bet, const char* wish, int times, bool isInCity = true) {
      const std::int64_t before = ServerPlayer().coins;
      Want(wish);
      Spin(bet);
      RunFor(0.1);
      const std::int64_t won = ServerPlayer().coins - before + bet;
      EXPECT_EQ(won > 0, wish != std::string("nothing"));
      if (isInCity) due[kSpins] += times, due[kBets] += times * bet, due[kWins] += times * won;
      for (const auto& mission : City(1, city).missionInfo)
        if (due.contains(mission->eventID))
          EXPECT_EQ(mission->progress[0], std::to_string(due[mission->eventID])) << "mission " << *mission->eventID;
    };
    SitDown(scene);
    GoTo(1, city);
    play(30'000, "nothing", 1);
    Hold(kDoubleSpin, 1);
    play(10'000, "win 1", 2);
    EXPECT_EQ(goods.Count(ServerPlayer(), kDoubleSpin), 0);
    play(10'000, "nothing", 1);
    SitDown(1004);
    play(10'000, "nothing", 1, false);
  }
}

// The missions of a city follow the player's bet, until the player has made progress in the city.
TEST_F(QuestRules, AnUnstartedCityAdaptsItsGoalsToTheBet) {
  constexpr std::int64_t kSpins = 15;
  const auto goalAt = [this](std::int64_t bet) {
    ServerPlayer().proposedBet = bet;
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return std::stoll(City(1, 1).missionInfo.at(1)->target[0]);
  };
  EXPECT_EQ(goalAt(60'000), kSpins * 60'000);
  EXPECT_EQ(goalAt(300'000), kSpins * 300'000);
  SitDown(Island(1).city.front()->sceneID);
  GoTo(1, 1);
  Want("nothing");
  Spin(30'000);
  EXPECT_EQ(goalAt(600'000), kSpins * 300'000);
}

// After the last island, a new round starts with all islands closed. Its chests pay 10% more.
TEST_F(QuestRules, AfterAllIslandsANewRoundCanStart) {
  for (int island = 1; island <= kIslands; ++island) {
    EXPECT_EQ(*Ask({.type = 4}).roundGain, 0) << "not all islands are finished";
    Wish("cities 6\n");
  }
  std::int64_t chests = 0;
  for (int island = 1; island <= kIslands; ++island)
    for (const auto& city : Island(island).city)
      if (!city->goods.empty()) chests += city->goods.front()->num;
  for (int asked = 0; asked < 2; ++asked) {
    Ask({.type = 4});
    const auto mails = Mailbox(host).Of(ServerPlayer());
    const auto title = [](const auto& mail) { return *mail->title; };
    ASSERT_EQ(std::ranges::count(mails->mail, "Quest", title), 1);
    const auto& left = *std::ranges::find(mails->mail, "Quest", title);
    EXPECT_GT(*left->packages.at(0)->num, chests) << "the wheels' prizes are included";
    const auto& map = Map();
    EXPECT_NEAR(*map.roundGain, 0.1, 1e-6);
    for (const auto& island : map.island) {
      EXPECT_EQ(*island->islandStatus, island->islandID == 1 ? kOpen : kLocked);
      EXPECT_EQ(*island->userIslandStar, 0);
    }
  }
  const std::int64_t first = *Island(1).city.front()->goods.front()->num;
  EXPECT_EQ(Take(1, 1, 1), 0);
  Wish("cities 1\n");
  EXPECT_EQ(Take(1, 1, 1), first * 11 / 10);
}

TEST_F(QuestRules, APlaceInTheRankingPaysWhatIsShown) {
  const LastSaid<Rsp_GetRankList> ranking(GET_RANK_LIST);
  const LastSaid<Rsp_RankCommonEnd> result(RANK_COMMON_END);
  const auto& cfg = *told->cfg->islandRankCfg;
  for (const int place : {1, 2, 3, 4, 10, 11, 15}) {
    Wish("journey ends " + std::to_string(place) + "\n");
    const std::int64_t before = ServerPlayer().coins;
    Map();
    ASSERT_TRUE(result.operator->());
    EXPECT_EQ(*result->rank, place);
    EXPECT_EQ(*result->lastRankInfo.at(std::size_t(place - 1))->userID, ServerPlayer().userID);
    for (std::size_t i = 1; i < result->lastRankInfo.size(); ++i)
      EXPECT_GE(*result->lastRankInfo[i - 1]->score, *result->lastRankInfo[i]->score);
    const auto tier = std::ranges::find_if(cfg.pointsReward, [place](const auto& each) {
      return place >= each->rank.front() && place <= each->rank.back();
    });
    ASSERT_NE(tier, cfg.pointsReward.end());
    EXPECT_EQ(ServerPlayer().coins - before, std::llround(double(*cfg.prizePool) * (*tier)->bonusPool / 100)) << place;
    EXPECT_EQ(result->rankReward->propInfo.size(), (*tier)->goods.size());
    const std::int64_t paid = ServerPlayer().coins;
    Map();
    EXPECT_EQ(ServerPlayer().coins, paid) << "paid once";
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = 102});
    EXPECT_EQ(*ranking->userRankInfo->score, 0) << "the next season begins";
    EXPECT_EQ(*ranking->userRankInfo->rank, 0) << "a place without stars would bring nothing";
  }
}

// Full rows and full pages of the album pay coins, once in each round. A full album ends the round.
TEST_F(QuestRules, AnAlbumPaysEachRowAndPageOnceInARound) {
  using namespace TravelStamps;
  constexpr int kSplinter = 30'006, kWild = 30'007, kCase = 30'008, kHolds[] = {1, 2, 3, 5};
  const LastSaid<Rsp_OpenIslandStampBag> found(OPEN_ISLAND_STAMP_BAG);
  const LastSaid<Rsp_UseIslandWildStamp> used(ISLAND_WILD_STAMP_EXCHANGE);
  const LastSaid<Rsp_PassIslandStampRound> next(PASS_ISLAND_STAMP_ROUND);
  const auto& prizes = *told->cfg->islandShowCfg->stampCfg.front();
  for (int round = 1; round <= 2; ++round) {
    std::set<int> held;
    // pages and rows of the album that have paid their prize; row -1: the whole page
    std::set<std::pair<int, int>> paid;
    const auto due = [&] {
      std::int64_t coins = 0;
      const auto isFull = [&](int page, int from, int to) {
        for (int place = from; place < std::min(to, kStamps[std::size_t(page)]); ++place)
          if (!held.contains(StampAt(page, place))) return false;
        return true;
      };
      for (int page = 0; page < PagesIn(round); ++page) {
        const auto& rows = prizes.islandGroupReward.at(std::size_t(page))->groupReward;
        for (int row = 0; row < int(rows.size()); ++row)
          if (isFull(page, row * kInGroup, (row + 1) * kInGroup) && paid.insert({page, row}).second)
            coins += rows[std::size_t(row)];
        if (isFull(page, 0, kInGroup * 3) && paid.insert({page, -1}).second)
          coins += prizes.islandPageReward.at(std::size_t(page))->pageReward;
      }
      return coins * (100 + 20 * round) / 100;
    };
    Hold(kCase + 3, 1);
    Say(OPEN_ISLAND_STAMP_BAG, Req_OpenIslandStampBag{.stampBagID = kCase + 3, .stampBagNum = 1});
    EXPECT_EQ(found->bagInfo.size(), round == 1 ? 0 : kHolds[3]) << "the golden case is for later rounds";
    for (const auto& stamp : found->bagInfo) held.insert(*stamp->stampID);
    const int all = std::accumulate(kStamps.begin(), kStamps.begin() + PagesIn(round), 0);
    for (int i = 0; int(held.size()) < all - 2 && i < 400; ++i) {
      const int kind = i % 3, count = 1 + i % 2;
      const int splinters = goods.Count(ServerPlayer(), kSplinter), wild = goods.Count(ServerPlayer(), kWild);
      const std::int64_t before = ServerPlayer().coins;
      Hold(kCase + kind, count);
      Say(OPEN_ISLAND_STAMP_BAG,
          Req_OpenIslandStampBag{.stampBagID = kCase + kind, .stampBagNum = count == 1 ? 1 : -1});
      EXPECT_EQ(goods.Count(ServerPlayer(), kCase + kind), 0);
      EXPECT_EQ(found->bagInfo.size(), count * kHolds[kind]);
      int more = 0;
      for (const auto& stamp : found->bagInfo) {
        EXPECT_EQ(*stamp->exchangeWild, !held.insert(*stamp->stampID).second);
        more += *stamp->exchangeWildNum;
      }
      EXPECT_EQ(goods.Count(ServerPlayer(), kSplinter) + kSplinters * goods.Count(ServerPlayer(), kWild),
                splinters + kSplinters * wild + more);
      EXPECT_LT(goods.Count(ServerPlayer(), kSplinter), kSplinters);
      EXPECT_EQ(ServerPlayer().coins - before, due());
    }
    Say(PASS_ISLAND_STAMP_ROUND, Req_PassIslandStampRound());
    EXPECT_EQ(*next->islandStampInfo->round, round) << "some stamps are missing";
    for (int page = 0; page < PagesIn(round); ++page)
      for (int place = 0; place < kStamps[std::size_t(page)]; ++place) {
        const int stamp = StampAt(page, place);
        const bool isMissing = held.insert(stamp).second;
        const std::int64_t before = ServerPlayer().coins;
        Hold(kWild, 1);
        Say(ISLAND_WILD_STAMP_EXCHANGE,
            Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = stamp, .num = 1}});
        EXPECT_EQ(goods.Count(ServerPlayer(), kWild), !isMissing);
        EXPECT_EQ(ServerPlayer().coins - before, due());
      }
    EXPECT_EQ(int(held.size()), all);
    Hold(kCase, 2);
    Say(OPEN_ISLAND_STAMP_BAG, Req_OpenIslandStampBag{.stampBagID = kCase, .stampBagNum = -1});
    EXPECT_EQ(goods.Count(ServerPlayer(), kCase), 2) << "the album is full, so cases stay closed until the next round";
    Say(PASS_ISLAND_STAMP_ROUND, Req_PassIslandStampRound());
    EXPECT_EQ(*next->islandStampInfo->round, round + 1);
  }
}

TEST_F(QuestRules, SeenGuidesAreSaved) {
  // Makes this a new player, who hasn't seen any guide. For other players, all guides count as seen.
  ServerPlayer().pbStatus = 1;
  Say(SET_ISLAND_STAMP_GUIDE, Req_SetIslandStampGuide{.stampGuide = 3});
  Reconnect();
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  EXPECT_EQ(*told->info->islandStampInfo->islandStampGuide, 3);
}

TEST_F(QuestRules, TicketsOpenTheGoldPass) {
  constexpr int kTicket = 30'012, kPass = 4;
  const LastSaid<Rsp_IslandPass> pass(GET_NEW_ISLAND_PASS);
  for (const int tickets : {4, 6}) {
    Hold(kTicket, tickets);
    Say(UNLOCK_GOLD_PASS, Req_UnlockGoldPass{.passType = kPass});
    Say(GET_NEW_ISLAND_PASS, Req_IslandPass());
    EXPECT_EQ(*pass->islandPassInfo->plusFlag != 0, tickets > 4);
    EXPECT_EQ(goods.Count(ServerPlayer(), kTicket), tickets > 4 ? 1 : 4);
  }
  Hold(kTicket, 5);
  Say(UNLOCK_GOLD_PASS, Req_UnlockGoldPass{.passType = kPass});
  EXPECT_EQ(goods.Count(ServerPlayer(), kTicket), 5) << "it is already open";
}

}  // namespace
