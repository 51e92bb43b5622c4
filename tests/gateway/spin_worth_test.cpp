// Rewards grow with the player's bet. Gifts grow only up to the usual bet of the player's level.

#include "features_fixture.h"

#include "base/time_units.h"
#include "engine/folders.h"
#include "gateway/events.h"
#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

struct SpinWorth : FeaturesTest, testing::WithParamInterface<std::int64_t> {
  SpinWorth() {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());  // the first login, as a beginner
    ServerPlayer().level = 48;
    SitDown();
    ServerPlayer().coins = 100'000'000'000;
    for (int spin = 0; spin < 100; ++spin) Play(GetParam());
    LogInAgain();
  }
  // Logs in with a balance that suits the bet. Afterwards, the player gets enough coins for the whole test.
  void LogInAgain() {
    ServerPlayer().coins = 100 * GetParam();
    Reconnect();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    players->Pay(*gateway.Clients().back(), 100'000'000'000, Players::BalanceReason::Gift);
    RunFor(0.1);
  }
  // The bet by which gifts are measured: the player's own bet, but at most the usual one for the level.
  static std::int64_t InGifts() { return std::min<std::int64_t>(GetParam(), 300'000); }
  // Returns the factor by which the player's rewards are larger than a beginner's.
  std::int64_t Times() const { return std::max<std::int64_t>(InGifts() / 60'000, 1); }
  // Plays a spin, and all features that it starts.
  void Play(std::int64_t bet) {
    do {
      while (Refusal(CMD_SPIN, Req_Spin{.betCoin = bet}) == ERROR_SPIN_FEATURE)
        Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0});
    } while (machine->spin->curFeature == FEATURE_FREE_GAME);
    constexpr int kToken = 20'001;  // ID of the challenge's tokens
    if (const int tokens = goods.Count(ServerPlayer(), kToken)) goods.Add(ServerPlayer(), kToken, -tokens);
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetMissionInfo> missions{GET_MISSION_INFO};
  const LastSaid<Rsp_NewIslandQuest> city{GET_NEW_ISLAND_CITY_INFO};
};
INSTANTIATE_TEST_SUITE_P(OfBet, SpinWorth, testing::Values(30'000, 300'000, 600'000));

TEST_P(SpinWorth, AnotherMachineProposesTheSameBetWhateverTheBalance) {
  const auto proposed = [this](int scene, std::int64_t coins) {
    ServerPlayer().coins = coins;
    SitDown(scene);
    return *machine->entered->defaultBet;
  };
  EXPECT_EQ(proposed(1004, 100 * GetParam()), GetParam());
  EXPECT_EQ(proposed(1005, 100'000'000'000), GetParam());
  EXPECT_EQ(proposed(1008, 20'000), 10'000);
}

TEST_P(SpinWorth, FollowsTheBetOnceThePlayerLeavesTheMachine) {
  ServerPlayer().proposedBet = 10'000;
  SitDown();
  Play(GetParam());
  EXPECT_EQ(ServerPlayer().proposedBet, 10'000) << "pages don't promise more yet";
  Module<GFW_Table>().ReqLeaveTable(true);
  RunFor(0.1);
  EXPECT_EQ(ServerPlayer().proposedBet, GetParam());
}

TEST_P(SpinWorth, ALoginPaysFiveToThirtySpins) {
  for (const auto& day : told->cfg->sgGroupCfg.front()->cfg) {
    EXPECT_GE(day->rewardCfg.front()->num, 5 * InGifts());
    EXPECT_LE(day->rewardCfg.front()->num, 30 * InGifts());
  }
}

TEST_P(SpinWorth, AnEggPaysFiveSpinsOrMoreAndAGoldenOneNoLess) {
  const auto prizes = [this](std::size_t egg) { return told->cfg->ftGroupCfg.at(egg)->cfg->coinList; };
  const std::vector<std::int64_t> silver = prizes(0), gold = prizes(1);
  EXPECT_GE(std::ranges::min(silver), 5 * InGifts());
  EXPECT_GE(std::ranges::min(gold), std::ranges::max(silver));
}

TEST_P(SpinWorth, EachStepOfARushAndOfTheDreamTownPaysASpinOrMore) {
  Wish("rush");
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  EXPECT_GE(*told->info->levelRushInfo->tasks.front()->awards.front()->num, GetParam());
  for (const auto& town : told->cfg->dreamTownCfg->bookCfg) EXPECT_GE(*town->lvReward.front()->num, GetParam());
}

TEST_P(SpinWorth, ADayThatWasCollectedKeepsWhatItPaid) {
  constexpr int kCalendar = 1;
  const auto shown = [&](std::size_t day) {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return *told->cfg->sgGroupCfg.front()->cfg[day]->rewardCfg.front()->num;
  };
  const std::int64_t first = shown(0), next = shown(1);
  Say(SIGN_AWARD, Req_ReceiveSignAward{.type = kCalendar});
  ServerPlayer().proposedBet *= 3;
  EXPECT_EQ(shown(0), first);
  EXPECT_GT(shown(1), next);
}

// In each week, all kinds of missions come. No day has two missions of the same kind.
TEST_P(SpinWorth, EachDayHasOtherMissions) {
  std::set<int> ofWeek;
  for (int day = 0; day < 7; ++day, now += kDaySeconds) {
    Say(GET_MISSION_INFO, Req_GetMissionInfo());
    std::set<int> kinds;
    for (const auto& mission : missions->dMission->missionList) kinds.insert(mission->eventID);
    EXPECT_EQ(kinds.size(), 4U) << day;
    ofWeek.merge(kinds);
  }
  EXPECT_EQ(ofWeek.size(), 6U);
}

TEST_P(SpinWorth, TheBigMissionCountsBeforeTheOthersAreCollected) {
  const auto ask = [&] {
    Say(GET_MISSION_INFO, Req_GetMissionInfo());
    return missions->dMission->missionList;
  };
  const auto isReady = [&] {
    const auto all = ask();
    return all[3]->progress[0] == all[3]->target[0] &&
           std::all_of(all.begin(), all.end() - 1, [](const auto& each) { return each->status == 1; });
  };
  while (!isReady()) Play(GetParam());
  EXPECT_EQ(ask()[3]->status, 0);
  for (int order = 0; order < 3; ++order)
    Say(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = 1, .order = order});
  EXPECT_EQ(ask()[3]->status, 1);
}

TEST_P(SpinWorth, TheMissionsOfADayTakeFiftyToAHundredAndFiftySpins) {
  constexpr int kDays = 12;
  int spins = 0;
  SitDown();
  now += kDaySeconds;  // skips the first day, whose missions were made for a beginner's bet
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    const auto isOver = [&] {
      Say(GET_MISSION_INFO, Req_GetMissionInfo());
      for (const auto& mission : missions->dMission->missionList)
        Say(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = 1, .order = *mission->order});
      return missions->dMission->missionList.back()->status != 0;
    };
    for (; !isOver(); ++spins) Play(GetParam());
  }
  EXPECT_GE(spins, 50 * kDays);
  EXPECT_LE(spins, 150 * kDays);
}

// The missions were given at a beginner's bet. Their prizes must suit the player's present bet.
TEST_P(SpinWorth, AMissionPaysSomeSpinsAndNeverLessThanItShowed) {
  constexpr int kAtLeast = 3;
  const auto shown = [this] {
    Say(GET_MISSION_INFO, Req_GetMissionInfo());
    std::vector<std::int64_t> coins = missions->dMission->wmCoin;
    for (const auto& list : {missions->dMission->missionList, missions->wMission->missionList})
      for (const auto& mission : list) coins.push_back(*mission->propList.front()->num);
    return coins;
  };
  const std::vector<std::int64_t> promised = shown();
  EXPECT_GE(std::ranges::min(promised), kAtLeast * GetParam());
  ServerPlayer().coins = 100'000;
  Reconnect();
  EXPECT_EQ(shown(), promised) << "losing coins lowers no reward";
}

TEST_P(SpinWorth, ALevelPaysFiveSpinsOrMore) {
  EXPECT_GE(*told->info->nextLevelInfo->rewardGoods.front()->num, 5 * InGifts());
}

TEST_P(SpinWorth, TheQuestsMissionsFitThePlayersBet) {
  constexpr int kCity = 3, kBetCoins = 4, kSpins = 15;
  now += 7 * kDaySeconds;  // in the first week, the player is on the island for new players, which has other missions
  LogInAgain();
  Say(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = kCity, .islandID = 1, .cityIndexID = 1});
  const auto task =
      std::ranges::find(city->missionInfo, kBetCoins, [](const auto& each) { return int(each->eventID); });
  ASSERT_NE(task, city->missionInfo.end());
  EXPECT_EQ((*task)->target[0], std::to_string(kSpins * GetParam()));
}

TEST_P(SpinWorth, ASeasonsPassPaysWhatItHasShown) {
  constexpr int kPass = 1, kFree = 0;
  const auto first = [this] { return *told->cfg->passInfo->levelCfgs[1]->normalCfg[0]->num; };
  const std::int64_t shown = first();
  EXPECT_EQ(shown, std::max(10'000 * Times(), 3 * GetParam())) << "three spins at the least";
  SitDown();
  for (int spin = 0; spin < 60; ++spin) Play(10'000);
  LogInAgain();
  EXPECT_EQ(first(), shown);
  ReplaceFile(folder / "events.txt", "missions stars 10\n");
  RunFor(1.5);
  const std::int64_t before = ServerPlayer().coins;
  Say(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = 1, .plus = kFree, .type = kPass});
  EXPECT_EQ(ServerPlayer().coins, before + shown);
}

TEST_P(SpinWorth, LaterRewardsAreWorthTheSameNumberOfSpinsToEachPlayer) {
  constexpr int kFund = 6;
  const std::int64_t times = Times();
  const auto atLeastThree = [&](std::int64_t coins) { return std::max(coins * times, 3 * GetParam()); };
  const auto first = [](const PassInfo& pass) {
    return *pass.levelCfgs[1]->allRewardCfg.front()->goodsCfg.front()->num;
  };
  EXPECT_EQ(first(*told->cfg->growUpFundCfg->lvCfg), atLeastThree(100'000));
  EXPECT_EQ(first(*told->cfg->newbieTaskCfg->passCfg), atLeastThree(300'000));
  EXPECT_EQ(first(*told->cfg->ntPassCfg.front()->passCfg[0]), atLeastThree(50'000));
  EXPECT_EQ(first(*told->cfg->ntPassCfg.front()->passCfg[1]), atLeastThree(100'000)) << "its second cycle doubles them";
  EXPECT_EQ(told->cfg->islandShowCfg->stampCfg.front()->islandPageReward.front()->pageReward,
            std::max(500'000 * times, 5 * GetParam()));
  EXPECT_EQ(told->cfg->dreamTownCfg->finalReward.front()->num, 10'000'000 * times);
  EXPECT_EQ(told->cfg->vipCfg.front()->weekAward.front()->num, 5 * GetParam());
  const std::int64_t before = ServerPlayer().coins;
  Say(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = 1, .plus = 0, .type = kFund});
  Say(COLLECT_VIP_DAILY, Req_CollectVipDaily());
  EXPECT_EQ(ServerPlayer().coins, before + atLeastThree(100'000) + 5 * GetParam());
}

}  // namespace
