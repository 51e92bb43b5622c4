// What spins earn for events, such as the lounge and the pyramid, and the level at which each event begins.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/activities.h"
#include "gateway/features/bingo/bingo_cards.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

struct Seasons : FeaturesTest {
  Seasons() {
    ServerPlayer().level = 60, ServerPlayer().coins = 1'000'000'000;
    Reconnect();
    AskForAll();
  }
  void AskForAll() { Say(GET_PLAT_INFO, Req_GetPlatInfo()); }
  void SpinInVain(std::int64_t bet, int times = 1) {
    while (times-- > 0) {
      Want("nothing");
      Spin(bet);
    }
  }
  // Returns how often the gateway sends this command during `act`.
  int Count(std::int32_t command, const std::function<void()>& act) {
    int count = 0;
    Object listener;
    GFW_GamePrivate::gamePrivateMsgEvent.Add(listener,
                                             [&](std::int32_t id, std::string_view) { count += id == command; });
    act();
    return count;
  }
};

// --- Holiday ---

TEST_F(Seasons, APlayerWhoJoinsTheHolidayLateGetsBothOfItsSales) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  const auto [first, end] = EventDays::FestAt(Calendar::DayOf(now * 1000) + 42);
  std::set<CLevel> sales;
  for (std::int64_t day = first + 9; day < end; ++day) {
    now = Calendar::Begin(day) / 1000 + kHourSeconds;
    AskForAll();
    ASSERT_TRUE(told->cfg->holidayCfg);
    for (const auto& event : told->info->userActiveData) sales.insert(CLevel(int(event->type)));
  }
  EXPECT_THAT(sales, testing::IsSupersetOf({CLevel::HalloweenPromotePig, CLevel::HalloweenPromoteShop}));
}

// --- Lounge ---

TEST_F(Seasons, FiftyHighBetsBringPointsForTheLounge) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  AskForAll();
  SitDown();
  const auto points = [this] { return players->Number(ServerPlayer().userID, "lounge points"); };
  const auto& bets = machine->entered->betList;
  const auto high = std::ranges::lower_bound(bets, std::int64_t(told->cfg->loungeCfg->betCoin));
  SpinInVain(*std::prev(high), 60);
  SpinInVain(*high, 49);
  EXPECT_EQ(points(), 0);
  SpinInVain(*high);
  EXPECT_EQ(points(), 20);
  SpinInVain(*high, 50);
  EXPECT_EQ(points(), 40);
}

TEST_F(Seasons, BonusesAndPurchasesBringPointsForTheLounge) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  AskForAll();
  const auto points = [this] { return players->Number(ServerPlayer().userID, "lounge points"); };
  const auto of = [&](int way) {
    for (const auto& each : told->cfg->loungeCfg->lonugeAdd)
      if (each->type == way) return std::int64_t(each->lgPoint);
    return std::int64_t(-1);
  };
  constexpr std::pair<int, int> kBonuses[] = {{1002, 3}, {1001, 4}, {2, 5}, {1, 6}, {Players::kFreeCoins, 7}};
  for (const auto& [bonus, way] : kBonuses) {
    const std::int64_t before = points();
    for (const auto& tell : players->onBonus) tell(ServerPlayer(), bonus);
    EXPECT_EQ(points() - before, of(way)) << bonus;
  }
  const std::int64_t before = points();
  constexpr int kCoinsForTenDollars = 2402, kTrackWithoutCoins = 2321;
  Wish("holiday 1");
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kCoinsForTenDollars));
  EXPECT_EQ(points() - before, 10 * 5);
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kTrackWithoutCoins));
  EXPECT_EQ(points() - before, 10 * 5);
}

TEST_F(Seasons, AMemberIsWelcomedOnceWithEachNewCard) {
  constexpr std::int64_t kWelcomed = 1 << 6;
  const LastSaid<Rsp_CheckClientHall> hall(CHECK_CLIENT_HALL);
  const auto isWelcomed = [&] {
    Say(CHECK_CLIENT_HALL, Req_CheckClientHall());
    return hall->sendFlag == 1;
  };
  EXPECT_FALSE(isWelcomed());
  for (int card = 0; card < 2; ++card) {
    Wish("lounge 1");
    EXPECT_TRUE(isWelcomed()) << card;
    ServerPlayer().clientSt |= kWelcomed;
    EXPECT_FALSE(isWelcomed()) << card;
    now += 2 * kHourSeconds;
  }
}

// --- VIP ---

TEST_F(Seasons, AVipTierBeginsWithItsLastPoint) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  AskForAll();
  const auto tiers = told->cfg->vipCfg;
  ASSERT_EQ(tiers.size(), 12U);
  std::int64_t has = 0;
  const auto reach = [&](std::int64_t points) {
    goods.addVipPoints(ServerPlayer(), points - std::exchange(has, points));
    AskForAll();
    return int(*told->info->userVipInfo->vipLv);
  };
  for (int tier = 1; tier < 12; ++tier) {
    const int needed = tiers[std::size_t(tier)]->needExp;
    EXPECT_EQ(reach(needed - 1), tier - 1);
    EXPECT_EQ(reach(needed), tier);
  }
}

TEST_F(Seasons, VipGiftsAreWhatTheirTierShowsAndComeOnceOrOnceAWeek) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  Wish("vip 4 8000");
  AskForAll();
  const auto tiers = told->cfg->vipCfg;
  const auto paid = [this](const std::function<void()>& ask) {
    const std::int64_t before = ServerPlayer().coins;
    ask();
    return ServerPlayer().coins - before;
  };
  const auto weekly = [this] { Say(COLLECT_VIP_DAILY, Req_CollectVipDaily()); };
  const std::int64_t ofWeek = *tiers[4]->weekAward.front()->num;
  EXPECT_EQ(paid(weekly), ofWeek);
  EXPECT_EQ(paid(weekly), 0);
  now += 7 * kDaySeconds - 60;
  EXPECT_EQ(paid(weekly), 0);
  now += 120;
  EXPECT_EQ(paid(weekly), ofWeek);
  for (int tier = 1; tier < 12; ++tier) {
    const auto welcome = [&] { Say(COLLECT_VIP_UP_REWARD, Req_CollectVipLvUp{.vipLv = tier}); };
    EXPECT_EQ(paid(welcome), tier <= 4 ? *tiers[std::size_t(tier)]->lvUpReward.front()->num : 0) << tier;
    EXPECT_EQ(paid(welcome), 0) << tier;
  }
}

// --- Levels ---

// A new level rush, an event with prizes for new levels, starts every 25 levels. Its two kinds alternate.
TEST_F(Seasons, ARushBeginsWithItsLevels) {
  constexpr std::int64_t kThreeHours = 3 * kHourSeconds;
  std::string begun;
  Object listener;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(listener, [&](std::int32_t id, std::string_view body) {
    const std::string level = std::to_string(ServerPlayer().level);
    if (id == NOTIFY_LEVEL_RUSH_INIT) {
      begun += level + " old, ";
      const auto rush = msg::Parse<Rsp_NotifyRushInit>(body);
      for (const auto& task : rush->levelRushInfo->tasks)
        begun += std::to_string(task->reachLevel - ServerPlayer().level);
      begun += "; ";
    }
    if (id == NOTIFY_NEW_LEVEL_RUSH_INIT) begun += level + " new; ";
  });
  ServerPlayer().level = 5;
  while (ServerPlayer().level < 90) {
    ServerPlayer().points = Players::NeedExp(ServerPlayer().level);
    players->CheckLevel(*gateway.Clients().back());
    RunFor(0.05);
    now += kThreeHours;
  }
  EXPECT_EQ(begun, "37 new; 62 old, 246; 87 new; ");
}

TEST_F(Seasons, TheMultiplierRisesWithTheLevel) {
  for (const auto& [level, times] :
       {std::pair(9, 1.F), {10, 1.1F}, {19, 1.1F}, {20, 1.2F}, {99, 1.9F}, {100, 2.F}, {199, 2.F}, {200, 2.1F}})
    EXPECT_FLOAT_EQ(*players->LevelInfo(ServerPlayer(), level).mult, times) << level;
}

// --- Bingo ---

TEST_F(Seasons, AnUnusedBingoCardExpiresAfterAWeekAndOthersStay) {
  BingoCards cards(host);
  const std::int32_t fresh = cards.Deal(ServerPlayer(), 1'000), begun = cards.Deal(ServerPlayer(), 1'000),
                     bought = cards.Deal(ServerPlayer(), 1'000);
  const auto change = [&](std::int32_t number, auto call) {
    const auto card = cards.Load(ServerPlayer(), number);
    call(*card);
    cards.Keep(ServerPlayer(), number, *card);
  };
  change(begun, [](auto& card) { card.lrData->bingoStag = {1, 16, 31, 46, 61}; });
  change(bought, [](auto& card) { card.purchase = 1; });
  const auto waits = [&] {
    AskForAll();
    return std::array{bool(cards.Load(ServerPlayer(), fresh)), bool(cards.Load(ServerPlayer(), begun)),
                      bool(cards.Load(ServerPlayer(), bought))};
  };
  EXPECT_EQ(waits(), (std::array{true, true, true}));
  now += 7 * kDaySeconds - 60;
  EXPECT_EQ(waits(), (std::array{true, true, true}));
  now += 120;
  EXPECT_EQ(waits(), (std::array{false, true, true}));
  now += 60 * kDaySeconds;
  EXPECT_EQ(waits(), (std::array{false, true, true}));
}

TEST_F(Seasons, ARushKeepsEarlierBingoCards) {
  BingoCards cards(host);
  const std::int32_t card = cards.Deal(ServerPlayer(), 1'000);
  Wish("rush 2");
  const auto rush = Activities(host).Standing<UserNewLevelRushInfo>(ServerPlayer(), CLevel::NewLevelRush);
  ASSERT_EQ(rush->bingoMailList.size(), 1U);
  EXPECT_EQ(rush->bingoMailList.front()->bingoIndex, card);
}

// --- Gems ---

TEST_F(Seasons, BetterGemsComeWithHigherBets) {
  const LastSaid<Rsp_OutWinBox> gem(OUT_ONE_WIN_BOX);
  SitDown();
  const std::vector<std::int64_t> bets = machine->entered->betList;
  const auto levels = [&](std::int64_t bet) {
    std::string all;
    for (int times = 1; times <= 8; ++times) {
      players->SaveValue(ServerPlayer().userID, "wish gem spins", std::to_string(200 * times - 2));
      EXPECT_EQ(Count(OUT_ONE_WIN_BOX, [&] { SpinInVain(bet); }), 0);
      EXPECT_EQ(Count(OUT_ONE_WIN_BOX, [&] { SpinInVain(bet); }), 1);
      all += std::to_string(*gem->winBoxData->boxLevel);
      Say(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = *gem->winBoxData->createTime, .acceptType = 1});
      now += 600;
    }
    return all;
  };
  EXPECT_EQ(levels(bets[0]), "11111111");
  EXPECT_EQ(levels(bets[1]), "12121221");
  EXPECT_EQ(levels(bets[3]), "12131231");
  EXPECT_EQ(levels(bets[4]), "12131241");
}

// Both cover the reels.
TEST_F(Seasons, GemsAndStampsComeAtLeastTenMinutesApart) {
  SitDown();
  ServerPlayer().level = 30;
  ServerPlayer().coins = 1'000'000'000;
  constexpr int kSpins = 1500, kPause = 600;
  std::vector<std::int64_t> pages;
  for (int spin = 0; spin < kSpins; ++spin, now += 2) {
    int stamps = 0;
    const int gems = Count(OUT_ONE_WIN_BOX, [&] { stamps = Count(NOTIFY_SPIN_STAMP, [&] { SpinInVain(30'000); }); });
    if (gems > 0) Say(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = now * 1000, .acceptType = 1});
    pages.insert(pages.end(), std::size_t(gems + stamps), now);
  }
  EXPECT_GE(pages.size(), 4U);
  for (std::size_t i = 1; i < pages.size(); ++i) EXPECT_GE(pages[i] - pages[i - 1], kPause);
}

TEST_F(Seasons, ADueGemWaitsUntilThePlayerHasDecidedOnTheLastOne) {
  const LastSaid<Rsp_OutWinBox> gem(OUT_ONE_WIN_BOX);
  SitDown();
  const auto gemsInSpin = [&](int number) {
    players->SaveValue(ServerPlayer().userID, "wish gem spins", std::to_string(number - 1));
    return Count(OUT_ONE_WIN_BOX, [&] { SpinInVain(30'000); });
  };
  EXPECT_EQ(gemsInSpin(200), 1);
  now += 600;
  EXPECT_EQ(gemsInSpin(400), 0);
  Say(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = *gem->winBoxData->createTime, .acceptType = 1});
  EXPECT_EQ(Count(OUT_ONE_WIN_BOX, [&] { SpinInVain(30'000); }), 1);
}

TEST_F(Seasons, OneGemOpensAtATimeAndCostsLessTheLongerItDoes) {
  const LastSaid<Rsp_OutWinBox> gem(OUT_ONE_WIN_BOX);
  ServerPlayer().clientSt |= 1 << 16;  // marks the guide as seen, so that no gem is free
  SitDown();
  std::vector<std::int64_t> gems;
  for (int i = 0; i < 3; ++i) {
    now += 1;
    Wish("gem 2");
    SpinInVain(30'000);
    gems.push_back(*gem->winBoxData->createTime);
    Say(ACCEPT_PASS_WIN_BOX, Req_AcceptPassWinBox{.createTime = gems.back(), .acceptType = 0});
  }
  ServerPlayer().diamonds = 100;
  const LastSaid<Rsp_OpenWinBox> opened(OPEN_WIN_BOX_REWARD);
  const auto open = [&](int which) {
    const std::int64_t diamonds = ServerPlayer().diamonds, coins = ServerPlayer().coins;
    Say(OPEN_WIN_BOX_REWARD, Req_OpenWinBox{.createTime = gems[std::size_t(which)], .upTime = now * 1000});
    EXPECT_EQ(ServerPlayer().coins, coins + opened->rewardInfo->coin);
    EXPECT_EQ(opened->boxLevel, 2) << "the gem's kind, for its picture";
    return diamonds - ServerPlayer().diamonds;
  };
  const auto start = [&](int which) {
    return Count(UNLOCK_WIN_PASS,
                 [&] { Say(UNLOCK_WIN_PASS, Req_UnlockWinBox{.createTime = gems[std::size_t(which)]}); });
  };
  EXPECT_EQ(start(0), 1);
  EXPECT_EQ(start(1), 0) << "another one is opening";
  EXPECT_EQ(open(1), 30);
  now += kHourSeconds;
  EXPECT_EQ(open(0), 20) << "two of its three hours are left";
  EXPECT_EQ(start(2), 1);
  now += 3 * kHourSeconds;
  EXPECT_EQ(open(2), 0);
}

// --- Welcome week ---

TEST_F(Seasons, TasksOfTheWelcomeWeekCountFromTheirDayOn) {
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  Wish("welcome day 0");
  SitDown();
  for (int day = 1; day <= 8; ++day, now += kDaySeconds) {
    SpinInVain(30'000, 2);
    AskForAll();
    for (const auto& each : told->info->userNewbieTaskInfo->dayMissionInfo) {
      const int days = std::max(0, std::min(day, 7) - each->day + 1), target = 10 + 15 * (each->day - 1);
      EXPECT_EQ(each->missionInfo.front()->progress[0], std::to_string(std::min(target, 2 * days)))
          << "of day " << each->day << " on day " << day;
    }
  }
}

// --- Pyramid and team match ---

TEST_F(Seasons, SpinsBringThePyramidWhatItsPageSays) {
  const LastSaid<Rsp_PyramidAddPoint> points(PYRAMID_ADD_POINT);
  Activities activities(host);
  activities.Begin(ServerPlayer(), CLevel::Pyramid);
  int all = 0;
  SitDown();
  const auto& entered = *machine->entered;
  for (std::size_t i = 0; i < entered.betList.size(); ++i) {
    const std::int64_t bet = entered.betList[i];
    const int times = bet < 30'000 ? 10 : int(entered.pyramidMul[i]);
    for (const char* const result : {"nothing", "win 2", "win 20"}) {
      Want(result);
      const std::int64_t win = Spin(bet).themeInfo->ngWin;
      const int base = win == 0 ? 2 : win < 10 * bet ? 4 : 20;
      const auto pyramid = msg::Parse<PyramidTreasureData>(*points->activeData->data);
      EXPECT_EQ(*pyramid->userPassInfo->exp, all += base * times / 10) << bet << " " << result;
    }
  }
}

TEST_F(Seasons, TheFirstFiveOfATeamMatchShareItsPool) {
  const LastSaid<Rsp_teamMatchIntoGroup> match(TEAM_MATCH_INTO_GROUP);
  Activities activities(host);
  activities.Begin(ServerPlayer(), CLevel::GroupRank);
  SitDown();
  double all = 0;
  for (const int percent : {40, 25, 15, 12, 8, 0}) {
    const int place = int(++all);
    SpinInVain(30'000);
    Wish("match over 0 " + std::to_string(place));
    const std::int64_t before = ServerPlayer().coins;
    for (int time = 0; time < 2; ++time)
      Say(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = int(CLevel::GroupRank)});
    EXPECT_EQ(ServerPlayer().coins - before, match->teamMatchData->pool * percent / 100) << place;
    now += 300;
  }
}

}  // namespace
