// Tests that the gateway keeps what the game's panels promise to the player.

#include "features_fixture.h"

#include "base/time_units.h"
#include "engine/folders.h"
#include "gateway/events.h"
#include "gateway/features/activities.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "protocol/Club.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

struct Promises : FeaturesTest {
  Promises() { ServerPlayer().level = 9; }
  void AskForAll() { Say(GET_PLAT_INFO, Req_GetPlatInfo()); }
};

TEST_F(Promises, ARoundLevelCountsForTheLoungeEvenIfItIsSkipped) {
  GatewayClient& client = *gateway.Clients().back();
  ServerPlayer().coins = 10'000'000;
  for (int spin = 0; spin < 20; ++spin) players->Stake(client, 120'000);
  players->CheckLevel(client);
  EXPECT_EQ(ServerPlayer().level, 11);
  EXPECT_EQ(players->Number(ServerPlayer().userID, "lounge points"), 50);
}

TEST_F(Promises, TheWelcomeGiftComesOnceEvenIfAllMailsAreDeleted) {
  const Mailbox mailbox(host);
  const auto mails = mailbox.Of(ServerPlayer());
  ASSERT_EQ(mails->mail.size(), 1U);
  mails->mail.clear();
  mailbox.Keep(ServerPlayer(), *mails);
  EXPECT_TRUE(mailbox.Of(ServerPlayer())->mail.empty());
}

TEST_F(Promises, ReentryStartsANewTurnInsteadOfRepeatingTheLast) {
  Spin(30'000);
  Enter();
  Module<GFW_Table>().SendGameMessage(CMD_ENTER_EXTRA, Req_EnterExtra{.cityID = -1});
  const std::int64_t before = ServerPlayer().coins;
  Want("nothing");
  Spin(30'000);
  EXPECT_EQ(ServerPlayer().coins, before - 30'000);
}

TEST_F(Promises, FiftySpinsBringOneTicketADay) {
  constexpr CLevel kLottery = CLevel::Lottery;
  Activities activities(host);
  activities.Begin(ServerPlayer(), kLottery);
  for (const int tickets : {2, 3}) {  // `tickets`: the number of tickets that the player has after this day's spins
    for (int spin = 0; spin < 110; ++spin) players->Stake(*gateway.Clients().back(), 30'000);
    EXPECT_EQ(*activities.Standing<UserLLotteryData>(ServerPlayer(), kLottery)->ticketNum, tickets);
    now += kDaySeconds;
  }
}

TEST_F(Promises, OneHighBetDoesNotRaiseTheWorthOfAGem) {
  constexpr std::int64_t kLow = 30'000, kHigh = 300'000;
  const LastSaid<Rsp_OutWinBox> gem(OUT_ONE_WIN_BOX);
  Reconnect();
  AskForAll();
  ServerPlayer().level = 80;
  ServerPlayer().coins = 100'000'000;
  SitDown();
  for (int spin = 1; spin <= 10; ++spin) {
    if (spin == 10) Wish("gem 1");
    Want("nothing");
    Spin(spin < 10 ? kLow : kHigh);
  }
  EXPECT_LT(*gem->winBoxData->minCoin, kHigh);
}

TEST_F(Promises, ADuplicateCardPaysTheCoinsThatItShows) {
  const LastSaid<Rsp_OutNewThemeCard> card(OUT_NEW_THEME_PUT_CARD);
  std::int64_t named = 0;
  const std::int64_t before = ServerPlayer().coins;
  for (int i = 0; i < 30; ++i) {
    players->SaveValue(ServerPlayer().userID, "machine pass card", "1");
    Say(OUT_NEW_THEME_PUT_CARD, Req_OutNewThemeCard{.themeID = 1068});
    named += card->reward->coin;
  }
  EXPECT_GT(named, 0);
  EXPECT_EQ(ServerPlayer().coins, before + named);
}

TEST_F(Promises, ACommonPackHoldsAStampWithItsStars) {
  for (int pack = 0; pack < 40; ++pack) {
    RewardInfo reward{.stamp = StampPackage{.type = StampRules::kCommon, .star = 3, .num = 2}};
    goods.Give(ServerPlayer(), reward);
    EXPECT_TRUE(std::ranges::any_of(reward.stamp->stampList, [](const auto& stamp) {
      return StampAlbums::Stars(stamp->stampID - 1) >= 3;
    })) << pack;
  }
}

TEST_F(Promises, APackFromTheShopOpensThePyramidsGoldenTrack) {
  constexpr CLevel kPyramid = CLevel::Pyramid;
  constexpr int kPack = 339;
  Activities activities(host);
  activities.Begin(ServerPlayer(), kPyramid);
  const auto isGolden = [&] {
    return activities.Standing<PyramidTreasureData>(ServerPlayer(), kPyramid)->userPassInfo->plusFlag == 1;
  };
  EXPECT_FALSE(isGolden());
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kPack));
  EXPECT_TRUE(isGolden());
}

TEST_F(Promises, ThePyramidCountsOnlyTheBestResultOfASpin) {
  constexpr CLevel kPyramid = CLevel::Pyramid;
  constexpr std::int64_t kBet = 10'000;  // higher bets would multiply the points
  ServerPlayer().level = 10;
  SitDown();
  Activities activities(host);
  activities.Begin(ServerPlayer(), kPyramid);
  const auto points = [&] {
    return *activities.Standing<PyramidTreasureData>(ServerPlayer(), kPyramid)->userPassInfo->exp;
  };
  for (const auto& [spin, brings] : {std::pair("nothing", 2), {"win 1 5", 4}, {"win 20", 20}, {"free game", 40}}) {
    const int before = points();
    Want(spin);
    Spin(kBet);
    EXPECT_EQ(points() - before, brings) << spin;
  }
}

TEST_F(Promises, APigPaysWhatItShowedEvenIfItsCouponExpires) {
  constexpr int kBigPig = 402;
  constexpr std::int64_t kFull = 72'000'000;  // coins in a full pig, at the player's level
  Reconnect();
  AskForAll();
  Wish("pig full\npig coupon 10\n");
  Say(CHANGE_SAVE_COUPON_EFFECT,
      Req_ChangeSaveCouponTakeEffect{.subPropID = goods.Timed(ServerPlayer(), 7).at(0)->subPropID});
  const std::int64_t before = ServerPlayer().coins;
  const Order order = store.Begin(ServerPlayer().userID, kBigPig);
  now += 2 * kDaySeconds;
  store.Paid(order);
  EXPECT_EQ(ServerPlayer().coins - before, kFull * 16 / 10) << "50% more for the first one";
}

// Free games of a hunt are played at the average of all earlier bets. One high bet must hardly change this average.
TEST_F(Promises, AHuntsFreeGamesArePlayedAtTheAverageBet) {
  constexpr int kWorldHunt = 1, kSpins = 30;
  const LastSaid<Rsp_HuntPtAddNew> gathered(NOTIFY_HUNT_PT_ADD_NEW);
  ServerPlayer().level = 60, ServerPlayer().coins = 100'000'000;
  Say(CHANGE_HUNT_SWITCH, Req_ChangeHuntSwitch{.select = 1, .huntID = kWorldHunt});
  SitDown();
  const auto spin = [this](std::int64_t stake) {
    Want("nothing");
    Spin(stake);
  };
  for (int i = 0; i < kSpins; ++i) spin(30'000);
  EXPECT_EQ(*gathered->avgBet, 30'000);
  spin(300'000);
  EXPECT_LT(*gathered->avgBet, 60'000);
}

// The win of respins is paid only at their end, and isn't in any spin's reply. It must still count for the missions.
TEST_F(Promises, ABigWinOfRespinsCountsForTheMissions) {
  constexpr int kRedcapWoods = 1002, kBigWin = 2, kOfBonus = 1, kMajor = 2;
  const LastSaid<Rsp_GetMissionInfo> missions(GET_MISSION_INFO);
  const auto progress = [&] {
    Say(GET_MISSION_INFO, Req_GetMissionInfo());
    for (const auto& mission : missions->wMission->missionList)
      if (mission->eventID == kBigWin) return std::string(mission->progress[0]);
    return std::string();
  };
  SitDown(kRedcapWoods);
  Want(FormatText("respin 3 {0}", kMajor).c_str());
  Spin(30'000);
  EXPECT_EQ(progress(), "0");
  const std::int64_t before = ServerPlayer().coins;
  Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = kOfBonus});
  ASSERT_GE(ServerPlayer().coins - before, 5 * 30'000);
  EXPECT_EQ(progress(), "1");
}

TEST_F(Promises, ThePurseInKittyHookPaysFiveSpinsAtTheUsualBet) {
  constexpr int kKittyHook = 1007;
  constexpr std::int64_t kBet = 600'000;
  ServerPlayer().level = 60, ServerPlayer().usualBet = kBet, ServerPlayer().coins = 100 * kBet;
  SitDown(kKittyHook);
  const std::int64_t before = ServerPlayer().coins;
  Ask(CMD_CLICK_FEEDBACK, Req_ClickFeedback());
  EXPECT_EQ(ServerPlayer().coins - before, 5 * kBet);
}

// A new player's bets grow thirtyfold on the first evening. Rewards must grow as well.
TEST_F(Promises, RewardsThatStartedAtLowBetsGrowWithTheBet) {
  constexpr int kMerge = 0, kAll = 1;
  constexpr std::int64_t kBet = 600'000, kSome = 10;
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  const LastSaid<Rsp_NewIslandQuest> quest(GET_NEW_ISLAND_CITY_INFO);
  struct Shown {
    std::vector<std::int64_t> steps, ends;
    bool operator==(const Shown&) const = default;
  };
  const auto shown = [&] {
    Reconnect();
    AskForAll();
    Say(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = kAll, .islandID = 1});
    Shown all;
    const auto& user = told->info;
    for (const auto& city : quest->city)
      if (!city->goods.empty()) all.steps.push_back(*city->goods.front()->num);
    for (const auto& task : user->userNewbieTaskInfo->dayMissionInfo.front()->missionInfo)
      all.steps.push_back(*task->propList.front()->num);
    for (const auto& task : user->levelRushInfo->tasks) all.steps.push_back(*task->awards.front()->num);
    for (const auto& level : user->gameInfo->mergeGame->levelReward) all.steps.push_back(*level->rewardInfo->coin);
    all.ends = {*quest->island.front()->rouJpCoin, all.steps.back()};
    return all;
  };
  AskForAll();
  Wish(FormatText("challenge game {0}\nrush\nwelcome day 0", kMerge));
  Say(SET_CHALLENGE_MULTI, Req_ChooseMulti{.multi = 1});
  SitDown();
  Spin(30'000);  // the first spin starts the first task of the welcome week
  const Shown before = shown();
  EXPECT_LT(std::ranges::min(before.steps), kBet);
  ServerPlayer().level = 60, ServerPlayer().usualBet = kBet, ServerPlayer().coins = 100 * kBet;
  const Shown now = shown();
  EXPECT_GE(std::ranges::min(now.steps), kBet);
  EXPECT_GE(std::ranges::min(now.ends), kSome * kBet);
  ServerPlayer().coins = 100'000;
  EXPECT_EQ(shown(), now) << "losing coins lowers no reward";
}

TEST_F(Promises, ANewPlayerOnTheTreasureWeeksLastDayHasMissedNoKey) {
  constexpr int kLastDay = 6, kOpens = 1;
  Object listener;
  std::vector<int> opened;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(listener, [&](std::int32_t id, std::string_view body) {
    if (id == OPEN_COR_TREASURE_CHEST) opened.push_back(*msg::Parse<Rsp_OpenCorTreasureChest>(body)->returnType);
  });
  ServerPlayer().level = 4;
  Reconnect();
  Wish("treasure day 6\n");
  ServerPlayer().points = 10'000'000;
  // raises the level, which unlocks the treasure week, and gives the key for today's login
  players->CheckLevel(*(*inside)->Clients().back());
  Wish("key 1\n");
  for (const int kind : {0, 1})
    Say(OPEN_COR_TREASURE_CHEST, Req_OpenCorTreasureChest{.keyType = kind, .index = kLastDay});
  EXPECT_EQ(opened, std::vector<int>(2, kOpens));
}

// The player has seen the prizes of the whole week. Coins lost since then must not make the prizes smaller.
TEST_F(Promises, ADayOfTheCalendarNeverPaysLessThanItShowed) {
  constexpr int kCalendar = 1, kDaysInWeek = 7;
  const LastSaid<Rsp_GetPlatInfo> told(GET_PLAT_INFO);
  const LastSaid<Rsp_ReceiveSignAward> paid(SIGN_AWARD);
  const auto come = [&](std::int64_t coins) {
    ServerPlayer().coins = coins;
    Reconnect();
    AskForAll();
    std::vector<std::int64_t> days;
    for (const auto& day : told->cfg->sgGroupCfg.at(0)->cfg) days.push_back(*day->rewardCfg.at(0)->num);
    return days;
  };
  ServerPlayer().level = 60;
  ServerPlayer().usualBet = 600'000;
  const std::vector<std::int64_t> promised = come(1'000'000'000);
  for (int day = 0; day < kDaysInWeek; ++day, now += kDaySeconds) {
    EXPECT_EQ(come(100'000), promised);
    Say(SIGN_AWARD, Req_ReceiveSignAward{.type = kCalendar});
    EXPECT_EQ(paid->rewardInfo->coin, promised[std::size_t(day)]);
  }
  EXPECT_LT(come(100'000)[0], promised[0]) << "the next week is new";
}

// With VIP 4, a spin brings 2.4 points for the club. The gateway sends a notice when 50 points have been collected.
TEST_F(Promises, AVipTierAddsItsPointsForTheClub) {
  constexpr std::int32_t kJoin = 3;
  Object listener;
  int told = 0;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(
      listener, [&](std::int32_t id, std::string_view) { told += id == NOTIFY_CLUB_ADD_SCORE; });
  ServerPlayer().level = 18;
  goods.addVipPoints(ServerPlayer(), 8'000);
  Module<GFW_GamePrivate>().SendGamePrivate(OPER_CLUB_INFO, Req_OperClubInfo{.oper = kJoin, .clubID = 1'008});
  RunFor(0.1);
  for (int spin = 1; spin <= 21; ++spin) {
    EXPECT_EQ(told, 0) << spin;
    Want("nothing");
    Spin(10'000);
  }
  EXPECT_EQ(told, 1);
}

// With 75 points, the player is third in the ranking, and gets the third prize when the week is over.
TEST_F(Promises, TheGoldenSlotsRankingPaysWhenItsWeekIsOver) {
  const auto prizes = [this] {
    std::vector<std::int64_t> coins;
    const auto mails = Mailbox(host).Of(ServerPlayer());
    for (const auto& mail : mails->mail)
      if (mail->title == "Golden Slot") coins.push_back(*mail->packages.at(0)->num);
    return coins;
  };
  players->SaveValue(ServerPlayer().userID, "extra bet points", "75");
  AskForAll();
  EXPECT_EQ(prizes(), std::vector<std::int64_t>{});
  for (int week = 0; week < 2; ++week) {
    now += 7 * kDaySeconds;
    AskForAll();
    EXPECT_EQ(prizes(), std::vector<std::int64_t>{1'000'000});
  }
}

// The league ranks the player among others who play as much. So a usual week leads to a place in the middle.
TEST_F(Promises, TheLeaguesGroupPlaysAsMuchAsThePlayer) {
  ServerPlayer().level = 20;
  ServerPlayer().coins = 100'000'000;
  const LastSaid<Rsp_GetRankList> list(GET_RANK_LIST);
  constexpr std::int32_t kLeague = 101;
  std::map<std::int64_t, std::int64_t> before;  // points of the other players
  const auto ask = [&] {
    Module<GFW_GamePrivate>().SendGamePrivate(GET_RANK_LIST, Req_GetRankList{.rankType = kLeague});
    RunFor(0.1);
    for (const auto& each : list->rankInfoList) {
      std::int64_t& points = before[*each->userID];
      EXPECT_GE(*each->score, points) << "nobody loses points";
      points = *each->score;
    }
  };
  const struct {
    int spins, best, worst;
    // `spins`: number of the player's spins on each day. `best`, `worst`: limits for the player's place at the end of
    // the week.
  } weeks[] = {{18, 3, 10}, {18, 3, 10}, {18, 3, 10}, {50, 1, 2}, {3, 14, 20}};
  now = (now / kWeekSeconds + 1) * kWeekSeconds;
  for (const auto& week : weeks) {
    ask();
    for (int day = 0; day < 7; ++day) {
      now += kDaySeconds / 2;
      for (int spin = 0; spin < week.spins; ++spin) {
        Want("nothing");
        Spin(30'000);
      }
      ask();
      now = (now / kDaySeconds + 1) * kDaySeconds - 1000;
      ask();
    }
    EXPECT_GE(list->userRankInfo->rank, week.best) << week.spins;
    EXPECT_LE(list->userRankInfo->rank, week.worst) << week.spins;
    before.clear();
    now = (now / kWeekSeconds + 1) * kWeekSeconds;
  }
}

TEST_F(Promises, ADivisionsFrameStaysAsLongAsThePlayerIsInIt) {
  constexpr int kFrame = 40'004;
  ServerPlayer().level = 20;
  Reconnect();
  AskForAll();
  Wish("league 1 3\nseason over 1\n");
  for (int week = 0; week < 4; ++week) {
    EXPECT_FALSE(goods.Timed(ServerPlayer(), kFrame).empty()) << week;
    now += 7 * kDaySeconds;
    EXPECT_FALSE(goods.Timed(ServerPlayer(), kFrame).empty()) << "before the next login";
    Wish("season over 10\n");
  }
  Wish("season over 20\n");
  EXPECT_TRUE(goods.Timed(ServerPlayer(), kFrame).empty());
}

TEST_F(Promises, ALeagueSeasonWithoutSpinsChangesNothing) {
  constexpr int kFrame = 40'004, kLeague = 101;
  Object listener;
  int results = 0;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(listener,
                                           [&](std::int32_t id, std::string_view) { results += id == RANK_END; });
  ServerPlayer().level = 20;
  Reconnect();
  AskForAll();
  Wish("league 1 3\nseason over 1\n");
  EXPECT_EQ(results, 1);
  for (int week = 0; week < 2; ++week) {
    now += 7 * kDaySeconds;
    Module<GFW_GamePrivate>().SendGamePrivate(GET_RANK_LIST, Req_GetRankList{.rankType = kLeague});
    RunFor(0.1);
    EXPECT_EQ(results, 1);
    EXPECT_FALSE(goods.Timed(ServerPlayer(), kFrame).empty()) << "the player is still in the fourth division";
  }
}

}  // namespace
