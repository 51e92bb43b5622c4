// Missions, their pass and the growth fund: what they require and pay, as their pages show it.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/mission_counts.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace MissionCounts;

namespace {

struct Missions : FeaturesTest {
  enum Type { kMission = 1, kWeekMission, kChest, kWeekChest };
  static constexpr int kAll = -1;
  struct Gain {
    std::int64_t coins, diamonds;
    bool operator==(const Gain&) const = default;
    friend void PrintTo(const Gain& gain, std::ostream* out) { *out << gain.coins << ", " << gain.diamonds; }
  };

  Missions() {
    constexpr std::int64_t kMonday = 1'700'438'400;
    now = kMonday + kDaySeconds / 2;
    ServerPlayer().level = 30;
    Reconnect();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Ask();
  }
  void Ask() { Say(GET_MISSION_INFO, Req_GetMissionInfo()); }
  Gain GainOf(const std::function<void()>& step) {
    const Gain before{ServerPlayer().coins, ServerPlayer().diamonds};
    step();
    return {ServerPlayer().coins - before.coins, ServerPlayer().diamonds - before.diamonds};
  }
  Gain Collect(Type type, int order) {
    return GainOf([&] {
      Say(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = type, .order = order});
      Ask();
    });
  }
  const DailyMission& Daily() const { return *told->dMission; }
  const WeekMission& Weekly() const { return *told->wMission; }
  int Stars() const { return told->userPassInfo->exp; }

  const LastSaid<Rsp_GetMissionInfo> told{GET_MISSION_INFO};
  const LastSaid<Rsp_CollectMissionAward> got{COLLECT_MISSION_AWARD};
  const LastSaid<Rsp_GetPlatInfo> all{GET_PLAT_INFO};
};

// Each mission pays its own prize, and also brings points. The points of a whole week open three chests.
TEST_F(Missions, EachDayHasFourMissionsThatPayWhatTheyShow) {
  constexpr int kOpened[] = {1, 2, 2, 3, 3, 3, 3, 1, 2};
  int points = 0, opened = 0;
  for (int day = 0; day < 9; ++day, now += kDaySeconds, Ask()) {
    SCOPED_TRACE(day);
    if (day == 7) points = opened = 0;
    EXPECT_EQ(Daily().wmProgress, points);
    ASSERT_EQ(Daily().missionList.size(), 4U);
    std::set<int> kinds;
    for (const auto& mission : Daily().missionList) kinds.insert(*mission->eventID);
    EXPECT_EQ(kinds.size(), 4U) << "a kind comes twice";
    EXPECT_EQ(Collect(kMission, 0), Gain{}) << "not done yet";
    Wish("missions 3");
    EXPECT_EQ(Collect(kMission, 3), Gain{}) << "the big mission is still covered";
    for (const int order : {0, 1, 2, 3}) {
      EXPECT_EQ(Daily().bigUnlock, order == 3);
      if (order == 3) Wish("missions 4");
      const auto mission = Daily().missionList[std::size_t(order)];
      const int stars = Stars();
      EXPECT_EQ(Collect(kMission, order), (Gain{*mission->propList[0]->num, 0}));
      EXPECT_EQ(Stars(), stars + mission->point);
      EXPECT_EQ(Daily().wmProgress, points += mission->missionPoint);
      EXPECT_EQ(Collect(kMission, order), Gain{}) << "paid twice";
    }
    EXPECT_EQ(got->rewardInfo->propInfo.size(), 1U) << "double experience";
    for (int chest = 0; chest < 3; ++chest) {
      constexpr int kDiamonds[] = {0, 20, 50};
      const bool isReady = chest == opened && points >= Daily().wmTarget[std::size_t(chest)];
      const Gain gain{Daily().wmCoin[std::size_t(chest)], kDiamonds[chest]};
      EXPECT_EQ(Collect(kChest, chest), isReady ? gain : Gain{}) << chest;
      opened += isReady;
    }
    EXPECT_EQ(opened, kOpened[day]);
  }
}

// The prizes of missions grow with the player's bet. A finished mission's prize grows, too, until the player collects
// it.
TEST_F(Missions, PrizesGrowWithTheBetUntilTheyAreCollected) {
  Wish("missions 2\nmissions week 1");
  Collect(kMission, 0);
  Ask();
  const auto before = told->dMission;
  const std::int64_t step = *Weekly().missionList[0]->propList[0]->num;
  ServerPlayer().usualBet = 3'000'000, ServerPlayer().coins = 1'000'000'000, ServerPlayer().level = 100;
  Reconnect();
  Ask();
  EXPECT_EQ(Daily().missionList[0]->propList[0]->num, before->missionList[0]->propList[0]->num)
      << "it is already collected";
  for (const std::size_t order : {1, 2, 3})
    EXPECT_GT(Daily().missionList[order]->propList[0]->num, before->missionList[order]->propList[0]->num);
  EXPECT_GT(Daily().wmCoin[0], before->wmCoin[0]);
  EXPECT_GT(Weekly().missionList[0]->propList[0]->num, step);
  const std::int64_t shown = *Daily().missionList[1]->propList[0]->num;
  EXPECT_EQ(Collect(kMission, 1), (Gain{shown, 0}));
}

TEST_F(Missions, EachAlsoBringsPointsForTheCurrentHoliday) {
  const auto points = [this] {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return int(all->info->userHolidayData->passInfo->exp);
  };
  Wish("holiday 1\nmissions 4");
  int before = points();
  for (const int order : {0, 1, 2, 3}) {
    Collect(kMission, order);
    const int now = points();
    EXPECT_EQ(now - std::exchange(before, now), all->cfg->holidayCfg->missionPassExp[std::size_t(order)]);
  }
}

TEST_F(Missions, TheBigMissionCountsFromTheFirstSpinOn) {
  while (Daily().missionList[3]->eventID != kSpin) now += kDaySeconds, Ask();
  const int target = std::stoi(Daily().missionList[3]->target[0]);
  const auto spin = [this] {
    Want("nothing");
    Spin(30'000);
  };
  ServerPlayer().coins = 100'000'000;
  SitDown();
  for (int i = 1; i < target; ++i) spin();
  Wish("missions 3");
  for (const int order : {0, 1, 2}) Collect(kMission, order);
  EXPECT_EQ(Daily().missionList[3]->status, int(kRunning));
  EXPECT_EQ(Daily().missionList[3]->progress[0], std::to_string(target - 1));
  spin();
  Ask();
  EXPECT_EQ(Daily().missionList[3]->status, int(kDone));
}

TEST_F(Missions, WeeklyOnesHaveThreeStepsEachAndAChestAtTheEnd) {
  std::vector<std::int64_t> targets(6);
  for (int step = 1; step <= 3; ++step) {
    SCOPED_TRACE(step);
    EXPECT_EQ(Collect(kWeekMission, kAll), Gain{});
    std::int64_t coins = 0;
    ASSERT_EQ(Weekly().missionList.size(), targets.size());
    for (std::size_t i = 0; i < targets.size(); ++i) {
      const auto& mission = Weekly().missionList[i];
      EXPECT_EQ(mission->depth, step);
      EXPECT_EQ(mission->progress[0], "0");
      const std::int64_t target = std::stoll(mission->target[0]);
      EXPECT_GT(target, std::exchange(targets[i], target));
      coins += mission->propList[0]->num;
    }
    Wish("missions week 1");
    const std::int64_t first = *Weekly().missionList[0]->propList[0]->num;
    const int stars = Stars();
    EXPECT_EQ(Collect(kWeekMission, 0), (Gain{first, 0}));
    EXPECT_EQ(Stars(), stars + 10);
    EXPECT_EQ(Collect(kWeekChest, 0), Gain{});
    EXPECT_EQ(Collect(kWeekMission, kAll), (Gain{coins - first, 0}));
    EXPECT_EQ(got->light, 50);
  }
  EXPECT_EQ(Collect(kWeekChest, 0), (Gain{900'000, 100}));
  EXPECT_EQ(Collect(kWeekChest, 0), Gain{});
}

TEST_F(Missions, TheLegendaryMissionPaysOnceADay) {
  for (int day = 0; day < 3; ++day, now += kDaySeconds) {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Ask();
    EXPECT_EQ(bool(Daily().legendMData), day != 1) << "by itself, it runs only on Mondays";
    if (day == 1) Wish("activity 16"), Ask();
    ASSERT_TRUE(Daily().legendMData);
    const auto legend = Daily().legendMData->legendMission;
    for (const auto& mission : Daily().missionList) EXPECT_NE(*mission->eventID, *legend->eventID);
    const auto collect = [this] {
      return GainOf([this] { Say(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = 16}); });
    };
    EXPECT_EQ(collect(), Gain{});
    Wish("missions 5");
    const int points = Daily().wmProgress, stars = Stars();
    EXPECT_EQ(collect(), (Gain{*legend->propList[0]->num, 0}));
    EXPECT_EQ(collect(), Gain{});
    Ask();
    EXPECT_EQ(Daily().wmProgress, points + 20);
    EXPECT_EQ(Stars(), stars + 20);
  }
}

TEST_F(Missions, TheInvitationToThePassReturnsInTheNextSeason) {
  constexpr int kInvited = 20;
  const auto comesAfter = [this](int days) {
    now += days * kDaySeconds;
    Reconnect();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return ServerPlayer().clientSt & (std::int64_t(1) << kInvited);
  };
  Say(OPER_CLIENT_STATUS, Req_OperClientStatus{.type = kInvited});
  EXPECT_TRUE(comesAfter(0));
  EXPECT_FALSE(comesAfter(28));
}

TEST_F(Missions, ThePassSellsItsLevelsForWhatItSays) {
  ServerPlayer().diamonds = 10'000;
  const struct {
    int levels, diamonds, then;
  } cases[] = {{10, 230, 10}, {3, 80, 13}, {1, 30, 14}, {5, 125, 19}, {5, 125, 24}, {10, 138, 30}, {1, 0, 30}};
  for (const auto& each : cases) {
    const auto& offers = all->cfg->passInfo->levelCfgs[std::size_t(*told->userPassInfo->lv)]->goldExchangeList;
    const auto offer = std::ranges::find(offers, each.levels, [](const auto& offer) { return int(*offer->LvCount); });
    EXPECT_EQ((*offer)->num, each.diamonds);
    const Gain gain = GainOf([&] { Say(GOLD_EXCHANGE_PASS, Req_GoldExchangePass{.lv = each.levels}); });
    EXPECT_EQ(gain, (Gain{0, -each.diamonds}));
    Ask();
    EXPECT_EQ(told->userPassInfo->lv, each.then);
  }
}

struct Passes : Missions {
  static Gain Sum(const std::vector<msg::Sub<GoodsCfg>>& goods) {
    Gain sum{};
    for (const auto& each : goods) (each->type == 1 ? sum.coins : sum.diamonds) += each->type <= 2 ? *each->num : 0;
    return sum;
  }
  Gain CollectLevel(int pass, int level, int track) {
    return GainOf([&] { Say(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = level, .plus = track, .type = pass}); });
  }
};

TEST_F(Passes, EachLevelOfTheMissionsBringsWhatItShows) {
  constexpr int kMissions = 1, kTop = 30, kItem = 2202;
  const auto& levels = all->cfg->passInfo->levelCfgs;
  const int stars = levels.back()->exp;
  Wish("missions stars " + std::to_string(stars - 1));
  EXPECT_EQ(CollectLevel(kMissions, kTop, 0), Gain{});
  Wish("missions stars 1");
  EXPECT_EQ(CollectLevel(kMissions, 1, 1), Gain{}) << "not bought";
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kItem));
  for (int level = 1; level <= kTop; ++level)
    for (const int track : {0, 1}) {
      const auto& row = *levels[std::size_t(level)];
      EXPECT_EQ(CollectLevel(kMissions, level, track), Sum(track == 0 ? row.normalCfg : row.plusCfg)) << level;
      EXPECT_EQ(CollectLevel(kMissions, level, track), Gain{}) << level;
    }
}

TEST_F(Passes, TheFundPaysForThePlayersOwnLevels) {
  constexpr int kFund = 6, kItem = 2301;
  const auto& levels = all->cfg->growUpFundCfg->lvCfg->levelCfgs;
  EXPECT_EQ(levels.back()->exp, 150);
  for (std::size_t place = 1; place < levels.size(); ++place) {
    const PassLevelCfg& row = *levels[place];
    ServerPlayer().level = row.exp - 1;
    EXPECT_EQ(CollectLevel(kFund, row.lv, 0), Gain{}) << row.exp;
    ServerPlayer().level = row.exp;
    EXPECT_EQ(CollectLevel(kFund, row.lv, 0), Sum(row.allRewardCfg[0]->goodsCfg)) << row.exp;
  }
  EXPECT_EQ(CollectLevel(kFund, kAll, 0), Gain{});
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kItem));
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  Gain gold{};
  for (const auto& row : all->cfg->growUpFundCfg->lvCfg->levelCfgs)
    if (row->lv > 0)
      gold = {gold.coins + Sum(row->allRewardCfg[1]->goodsCfg).coins,
              gold.diamonds + Sum(row->allRewardCfg[1]->goodsCfg).diamonds};
  EXPECT_EQ(CollectLevel(kFund, kAll, 1), gold);
}

}  // namespace
