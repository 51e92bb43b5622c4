#include "gateway/players.h"

#include "../base/files/temp_folder.h"
#include "../sdk/sdk_fixture.h"
#include "base/time_units.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "gateway/stand_in.h"
#include "gateway/store.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_game_private.h"
#include "sdk/modules/gfw_user.h"

using namespace PlatEvent;

struct PlayersTest : SdkWorld {
  PlayersTest() { StartGateway(); }
  void StartGateway() {
    inside.emplace();
    const StandIn parts = AddStandIn(**inside, folder / "players.db", 1);
    players = &parts.players;
    store = &parts.store;
  }
  void ComeAt(std::int64_t clock) {
    Time::SetWallMillis(clock);
    StartGateway();
    LogIn();
  }

  void LogIn() {
    Net().Close();
    RunFor(0.1);
    Module<GFW_Login>().SetHasLogin(false);
    Login();
    EXPECT_EQ(LoginResult(), "login 0");
    RunFor(0.1);
  }
  void SignInAs(const std::string& userId, const std::string& name) {
    std::string answers = *ReadFile(Folders::Content() + "/native_layer.txt");
    for (const auto& [before, after] : {std::pair{"123456", userId}, {"Guest", name}})
      answers.replace(answers.find(before), std::strlen(before), after);
    NativeLayer::SetAnswers(answers);
    GameSDK::GamePlat().SetHasLogin(false);
    LogIn();
  }
  template <class Answer>
  msg::Sub<Answer> Ask(std::int32_t command, const msg::Message& request) {
    msg::Sub<Answer> answer;
    Object listener;
    GFW_GamePrivate::gamePrivateMsgEvent.Add(listener, [&](std::int32_t id, std::string_view body) {
      if (id == command) answer = msg::Parse<Answer>(body);
    });
    Module<GFW_GamePrivate>().SendGamePrivate(command, request);
    RunFor(0.1);
    return answer;
  }
  msg::Sub<UserCommonInfo> Progress() { return Ask<Rsp_GetPlatInfo>(GET_PLAT_INFO, Req_GetPlatInfo())->info; }
  std::int64_t Coins() { return Module<GFW_User>().Bean(); }

  TempFolder folder;
  Players* players = nullptr;
  Store* store = nullptr;
  const std::int64_t begin = Player::newcomer.coins;
};

TEST_F(PlayersTest, KeepTheirDataAfterARestart) {
  LogIn();
  EXPECT_EQ(Coins(), begin);
  GatewayClient& client = *(*inside)->Clients().back();
  for (int spin = 0; spin < 7; ++spin)
    players->Stake(client, 50'000);  // seven of these bets bring two levels, and 50 points for the third
  players->CheckLevel(client);
  EXPECT_EQ(Ask<Rsp_OperClientStatus>(OPER_CLIENT_STATUS, Req_OperClientStatus{.type = 3})->clientSt, 8);
  Ask<Rsp_OperClientStatus>(DOT_NOVICE_GUIDE, Req_DotNoviceGuide{.guideDot = 4});
  constexpr std::int64_t kLevel = 150'000;  // coins that each of the first levels pays
  EXPECT_EQ(Coins(), begin - 350'000 + 2 * kLevel);

  StartGateway();
  LogIn();
  EXPECT_EQ(Coins(), begin - 350'000 + 2 * kLevel);
  EXPECT_EQ(Module<GFW_User>().UserGameInfo()->points, 50);
  const auto progress = Progress();
  EXPECT_EQ(progress->level, 3);
  EXPECT_EQ(progress->needExp, 300);
  EXPECT_EQ(progress->nextLevelInfo->needExp, 400);
  EXPECT_EQ(progress->userStatsInfo->guideDot, 4);
  EXPECT_EQ(progress->userIndepInfo->clientSt, 8);

  // Logs in with another account, which must have its own coins and its own name.
  SignInAs("777", R"(Ann \"$coins\" \\ Ü)");
  EXPECT_EQ(Coins(), begin);
  EXPECT_EQ(*Module<GFW_User>().UserBaseInfo()->nikeName, R"(Ann "$coins" \ Ü)");
  EXPECT_EQ(*Progress()->userStatsInfo->userBaseInfo->userID, 777);
}

TEST_F(PlayersTest, KeepTheDiamondsThatTheyBuy) {
  constexpr int kHundred = 351;
  LogIn();
  const Player before = *players->Of(*(*inside)->Clients().back());
  EXPECT_TRUE(store->Paid(before.userID, kHundred));
  StartGateway();
  EXPECT_EQ(players->Known(before.userID).diamonds, before.diamonds + 100);
  EXPECT_EQ(players->Known(before.userID).paid, before.paid + 199);
}

TEST_F(PlayersTest, LoseNothingAtTheHighestPossibleBalance) {
  constexpr int kCoins = 344;
  LogIn();
  GatewayClient& client = *(*inside)->Clients().back();
  Player& player = *players->Of(client);
  const std::function<void()> ways[] = {[&] { players->Win(client, 5'000); },
                                        [&] { store->Paid(player.userID, kCoins); }};
  for (const auto& way : ways) {
    player.coins = player.totalWins = INT64_MAX - 1'000;
    way();
    EXPECT_EQ(player.coins, INT64_MAX);
    EXPECT_GT(player.totalWins, 0);
  }
}

TEST_F(PlayersTest, AreKnownForTheirGreatestWins) {
  LogIn();
  GatewayClient& client = *(*inside)->Clients().back();
  for (const std::int64_t win : {500, 90'000, 20'000}) players->Win(client, win);
  players->CountJackpots(client, {70'000, 8'000});
  players->CountJackpots(client, {9'000});
  players->Stake(client, 10'000);
  RunFor(0.1);
  EXPECT_EQ(Module<GFW_User>().UserGameInfo()->points, 10);
  const auto stats = Progress()->userStatsInfo;
  EXPECT_EQ(*stats->totalWins, "110500");
  EXPECT_EQ(stats->biggestWin, 90'000);
  EXPECT_EQ(stats->jpHit, 3);
  EXPECT_EQ(stats->biggestJp, 70'000);
  EXPECT_EQ(stats->totalSpin, 1);
}

TEST_F(PlayersTest, CanLogInWhateverYearTheirDeviceShows) {
  constexpr std::int64_t kYear = 31'557'600'000;
  for (const int year : {2039, 2110}) {
    Time::SetWallMillis((year - 1970) * kYear);
    StartGateway();
    LogIn();
    EXPECT_EQ(Coins(), begin);
  }
}

TEST_F(PlayersTest, KeepAPassThatTheyPaidForWhenTheirClockWasOnceWrong) {
  constexpr std::int64_t kSeasonBegins = 1'735'689'600'000 + 14 * 28 * kDayMillis;
  constexpr int kPlusPass = 2201;
  const auto isOpen = [this] {
    return Ask<Rsp_GetMissionInfo>(GET_MISSION_INFO, Req_GetMissionInfo())->userPassInfo->plusFlag == 1;
  };
  ComeAt(kSeasonBegins + kDayMillis / 2);
  isOpen();
  store->Paid(players->Of(*(*inside)->Clients().back())->userID, kPlusPass);
  for (const std::int64_t days : {-1, -9'000, 0, 27}) {
    ComeAt(kSeasonBegins + kDayMillis / 2 + days * kDayMillis);
    EXPECT_TRUE(isOpen()) << days;
  }
  ComeAt(kSeasonBegins + 28 * kDayMillis);
  EXPECT_FALSE(isOpen()) << "the next season has another pass";
}

// The phone's clock was weeks ahead for a while, so the season seemed to end. Afterwards, the pass must still be valid.
TEST_F(PlayersTest, KeepWhatTheyPaidForWhenTheirClockWasOnceAhead) {
  constexpr std::int64_t kSeasonBegins = 1'735'689'600'000 + 26 * 28 * kDayMillis;
  constexpr int kPlusPass = 2201, kMonthCard = 801;
  ComeAt(kSeasonBegins + 2 * kDayMillis);
  const std::int64_t userID = players->Of(*(*inside)->Clients().back())->userID;
  for (const int item : {kPlusPass, kMonthCard}) store->Paid(userID, item);
  const struct {
    std::int64_t day;
    bool isOpen;
    std::int64_t cardLasts;
  } visits[] = {{2, true, 30}, {48, false, 0}, {3, true, 29}, {20, true, 12}, {60, false, 0}, {61, false, 0}};
  for (const auto& [day, isOpen, cardLasts] : visits) {
    SCOPED_TRACE(day);
    ComeAt(kSeasonBegins + day * kDayMillis);
    const auto missions = Ask<Rsp_GetMissionInfo>(GET_MISSION_INFO, Req_GetMissionInfo());
    EXPECT_EQ(missions->userPassInfo->plusFlag == 1, isOpen);
    const auto cards = Ask<Rsp_GetUserMonthCardInfo>(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo());
    const std::int64_t left = cards->userMonthCardInfo->cardInfo.front()->endTime - (*inside)->nowMillis();
    EXPECT_EQ(std::max<std::int64_t>(0, (left + kDayMillis / 2) / kDayMillis), cardLasts);
  }
}

TEST_F(PlayersTest, PayForAMonthAlsoWhileTheirClockIsAYearAhead) {
  constexpr int kMonthCard = 801;
  const std::int64_t today = Time::WallMillis();
  ComeAt(today + 365 * kDayMillis);
  store->Paid(players->Of(*(*inside)->Clients().back())->userID, kMonthCard);
  for (const auto& [day, isValid] : {std::pair(0, true), {29, true}, {31, false}, {100, false}, {366, false}}) {
    ComeAt(today + day * kDayMillis);
    const auto cards = Ask<Rsp_GetUserMonthCardInfo>(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo());
    EXPECT_EQ(cards->userMonthCardInfo->cardInfo.front()->endTime > (*inside)->nowMillis(), isValid) << "day " << day;
  }
}

// Each day pays one bonus. Setting the clock back or ahead must neither repeat a bonus nor block later ones.
TEST_F(PlayersTest, GetOneBonusADayWhateverTheirClockHasShown) {
  const struct {
    int day;
    bool isPaid;
  } visits[] = {{0, true},   {-1, false}, {0, false}, {1, true}, {0, false},
                {366, true}, {1, false},  {2, true},  {3, true}};
  const std::int64_t today = Time::WallMillis() / kDayMillis * kDayMillis + kDayMillis / 4;
  for (int hour = 0; const auto& [day, isPaid] : visits) {
    ComeAt(today + day * kDayMillis + ++hour * kMinuteMillis);
    const auto answer = Ask<Rsp_ReceiveSignAward>(SIGN_AWARD, Req_ReceiveSignAward{.type = 1});
    EXPECT_EQ(answer->errorCode == 0, isPaid) << "visit " << hour;
  }
}

TEST_F(PlayersTest, CanLogInAndGetEachDaysBonusAfterAStartInAFarYear) {
  const std::int64_t today = Time::WallMillis();
  for (const int day : {13 * 365, 0, 1, 340, 400, 1'500}) {
    SCOPED_TRACE(day);
    ComeAt(today + day * kDayMillis);
    EXPECT_EQ(Ask<Rsp_ReceiveSignAward>(SIGN_AWARD, Req_ReceiveSignAward{.type = 1})->errorCode, 0);
  }
}

struct SilentRoad : GatewayTransport {
  void Write(std::string_view) override {}
  void Close() override {}
  void After(double, std::function<void()>) override {}
};

TEST_F(PlayersTest, AWishWaitsForALogin) {
  ReplaceFile(folder / "next_events.txt", "boss week 75\nbought 100\n");
  (*inside)->Answer(*(*inside)->Welcome(std::make_unique<SilentRoad>()), {{vexosdk::CMD_ID_LOGIN}, "\xff"});
  LogIn();
  EXPECT_EQ(players->Of(*(*inside)->Clients().back())->paid, 10'000);
}

TEST_F(PlayersTest, GetEachBonusOnceWhenItIsDue) {
  const auto award = [this](int type = 2) {
    return Ask<Rsp_ReceiveFixedTimeAward>(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = type});
  };
  const auto collect = [this] {
    return Ask<Rsp_ReceiveFixedTimeAwardCollect>(FIXED_TIME_COLLECT_AWARD, Req_ReceiveFixedTimeAwardCollect{.type = 2});
  };
  LogIn();
  collect();
  EXPECT_EQ(Coins(), begin) << "nothing was drawn";
  const std::int64_t drawn = *award()->winInfo->totalWin;
  StartGateway();
  LogIn();
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(award()->winInfo->totalWin, drawn) << "a second request draws no other prize";
    award(1);
  }
  const auto collected = collect();
  EXPECT_EQ(collect()->nextStartTime, *collected->nextStartTime);
  EXPECT_EQ(Coins(), begin + drawn);
  EXPECT_EQ(award()->ret, 1);
  EXPECT_EQ(Progress()->ftInfo->nextStartTime2, *collected->nextStartTime);
  EXPECT_EQ(Progress()->ftInfo->progress4, 1);
}

TEST_F(PlayersTest, GetTheBonusThatAnOlderVersionHasShown) {
  const auto award = [this](int type) {
    return *Ask<Rsp_ReceiveFixedTimeAward>(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = type})->winInfo->baseWin;
  };
  constexpr std::int64_t kShownPrize = 750'000;  // more than any of the lobby's timed bonuses pays now
  LogIn();
  players->SaveValue(players->Of(*(*inside)->Clients().back())->userID, "bonus",
                     msg::Serialize(Rsp_ReceiveFixedTimeAward{.type = 2, .winInfo = WinInfo{.baseWin = kShownPrize}}));
  EXPECT_LT(award(1), kShownPrize);
  EXPECT_EQ(award(2), kShownPrize);
  Ask<Rsp_ReceiveFixedTimeAwardCollect>(FIXED_TIME_COLLECT_AWARD, Req_ReceiveFixedTimeAwardCollect{.type = 2});
  EXPECT_EQ(Coins(), begin + kShownPrize);
}

TEST_F(PlayersTest, CollectStarsOnShortVisits) {
  ReplaceFile(folder / "next_events.txt", "activity 0");
  for (int visit = 0; visit < 5; ++visit) {
    StartGateway();
    LogIn();
    for (int spin = 0; spin < 4; ++spin) players->Stake(*(*inside)->Clients().back(), 10'000);
  }
  const auto all = Ask<Rsp_RefreshActive>(REFRESH_ACTIVE_CFG_DATA, Req_RefreshActive());
  const auto journey = std::ranges::find_if(all->activeData, [](const auto& each) { return each->type == 0; });
  EXPECT_EQ(msg::Parse<UserActiveData>(*(*journey)->data)->exp, 2);
}

TEST_F(PlayersTest, EggsLeadToGames) {
  const auto award = [this](int type) {
    return Ask<Rsp_ReceiveFixedTimeAward>(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = type});
  };
  const auto collect = [this](int type) {
    const auto answer =
        Ask<Rsp_ReceiveFixedTimeAwardCollect>(FIXED_TIME_COLLECT_AWARD, Req_ReceiveFixedTimeAwardCollect{.type = type});
    return std::pair(*answer->progress3, *answer->progress4);
  };
  LogIn();
  const auto promised = [&](int bonus) {
    const auto all = Ask<Rsp_GetPlatInfo>(GET_PLAT_INFO, Req_GetPlatInfo())->cfg->ftGroupCfg;
    return (*std::ranges::find_if(all, [bonus](const auto& each) { return each->type == bonus; }))->cfg;
  };
  constexpr int kWheel = 1002;
  const struct {
    int egg, game, needed;
    std::int64_t pause;
  } cases[] = {{1, 1001, 4, kHourMillis}, {2, kWheel, 3, 12 * kHourMillis}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.game);
    for (int egg = 1; egg <= c.needed; ++egg) {
      EXPECT_EQ(award(c.game)->ret, 1);
      EXPECT_GT(std::ranges::count(promised(c.egg)->coinList, *award(c.egg)->winInfo->baseWin), 0);
      EXPECT_EQ(collect(c.egg), c.egg == 1 ? std::pair(egg, 0) : std::pair(0, egg));
      Player& player = *players->Of(*(*inside)->Clients().back());
      std::int64_t& due = c.egg == 1 ? player.silverAt : player.goldAt;
      EXPECT_NEAR(double(due - (*inside)->nowMillis()), double(c.pause), 1000);
      due = 0;  // makes the next egg, a free gift, available without the usual wait
    }
    award(c.egg);
    EXPECT_EQ(collect(c.egg), c.egg == 1 ? std::pair(c.needed, 0) : std::pair(0, c.needed))
        << "one more egg changes nothing";
    const std::int64_t before = Coins();
    const auto win = award(c.game)->winInfo;
    std::int64_t prize = c.game == kWheel ? *promised(kWheel)->startPrize : *win->totalWin;
    for (std::size_t spin = 0; spin < win->wheelMulti.size(); ++spin) {
      EXPECT_GT(std::ranges::count(win->wheelList.at(spin)->wheel, win->wheelMulti[spin]), 0);
      prize *= win->wheelMulti[spin];
    }
    EXPECT_EQ(win->totalWin, prize);
    EXPECT_EQ(collect(c.game), std::pair(0, 0));
    EXPECT_EQ(Coins(), before + *win->totalWin);
    EXPECT_EQ(award(c.game)->ret, 1);
  }
}

TEST_F(PlayersTest, TheMiniSlotPaysWhatItsTableShows) {
  LogIn();
  Player& player = *players->Of(*(*inside)->Clients().back());
  for (player.level = 9; player.level < 200; player.level += 70) {
    SCOPED_TRACE(player.level);
    const auto cfg = Ask<Rsp_GetPlatInfo>(GET_PLAT_INFO, Req_GetPlatInfo())->cfg;
    const auto slot = std::ranges::find_if(cfg->ftGroupCfg, [](const auto& each) { return each->type == 1001; });
    ++player.level;  // the player has reached a level with larger prizes since the table was shown
    player.miniSlotSteps = 4;
    const auto win = Ask<Rsp_ReceiveFixedTimeAward>(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = 1001})->winInfo;
    EXPECT_EQ(win->baseWin, (*slot)->cfg->coinList[std::size_t(*win->winIndex - 1)])
        << "also if the last win is still unclaimed";
  }
}
