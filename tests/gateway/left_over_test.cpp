// Unclaimed rewards of events that have ended come by mail, once.

#include "features_fixture.h"

#include "base/time_units.h"
#include "engine/folders.h"
#include "gateway/events.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/pass.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "protocol/Club.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

struct LeftOver : FeaturesTest {
  LeftOver() {
    Reconnect();
    ServerPlayer().level = 9;
    AskForAll();
  }
  void AskForAll() { Say(GET_PLAT_INFO, Req_GetPlatInfo()); }
  std::vector<msg::Sub<basehall::Mail>> Mails(const std::string& title) {
    auto mails = Mailbox(host).Of(ServerPlayer())->mail;
    std::erase_if(mails, [&](const auto& mail) { return mail->title != title; });
    return mails;
  }
  std::vector<std::int64_t> Coins(const std::string& title) {
    std::vector<std::int64_t> coins;
    for (const auto& mail : Mails(title))
      for (const auto& package : mail->packages)
        if (package->type == Mailbox::kCoins) coins.push_back(*package->num);
    return coins;
  }
};

struct Ending {
  const char *mail, *wishes;
  std::int64_t days, coins;
};
void PrintTo(const Ending& ending, std::ostream* out) { *out << ending.mail; }

struct EndOf : LeftOver, testing::WithParamInterface<Ending> {};
INSTANTIATE_TEST_SUITE_P(, EndOf,
                         testing::Values(Ending{"Daily missions", "missions 3", 1, 450'000},
                                         Ending{"Weekly missions", "missions week 3", 7, 4'500'000},
                                         Ending{"Mission pass", "missions stars 300", 28, 1'270'000},
                                         Ending{"Welcome week", "welcome day 0 1", 7, 12'200'000},
                                         Ending{"Machine pass", "machine stars 200", 20, 1'140'000},
                                         Ending{"Challenge", "challenge pass 40", 14, 180'000},
                                         Ending{"Marble fest", "holiday 1\nholiday points 100\nmarbles 20 5", 14,
                                                305'000},
                                         Ending{"Pyramid", "activity 15\npyramid 300", 3, 270'000},
                                         Ending{"Treasure week",
                                                "treasure day 0\nkey 2 0\nkey 2 1\nkey 2 2\nkey 2 3\nkey 2 4\nkey 2 5\n"
                                                "key 2 6",
                                                7, 5'180'000},
                                         Ending{"Build Dream", "dream town 6 5", 28, 180'000},
                                         Ending{"Travel album", "travel page 0 8", 28, 60'000},
                                         Ending{"Team match", "activity 14\nmatch over 5 1", 3, 400'000},
                                         Ending{"Star journey", "activity 0\nstars 35", 3, 2'100'000}));

TEST_P(EndOf, BringsUnclaimedRewardsByMail) {
  const auto& [mail, wishes, days, coins] = GetParam();
  Say(GET_NEW_THEME_MISSION, Req_GetNewThemeMission{.newThemeID = 1068, .taskMill = (now + 20 * kDaySeconds) * 1000});
  Wish(wishes);
  const std::int64_t before = ServerPlayer().coins;
  EXPECT_EQ(Coins(mail), std::vector<std::int64_t>{});
  for (int time = 0; time < 2; ++time) {
    now += days * kDaySeconds;
    AskForAll();
    EXPECT_EQ(Coins(mail), std::vector{coins});
  }
  EXPECT_EQ(ServerPlayer().coins, before);
}

struct PassSteps {
  const char *mail, *first, *later;  // `mail`: the mail's title; `first`, `later`: wishes that raise the level
  std::int64_t coins;                // coins that all levels of the pass pay together
  std::int32_t command;
  std::string request;
};
void PrintTo(const PassSteps& steps, std::ostream* out) { *out << steps.mail; }

template <class T>
std::string Taking(T request) {
  request.lv = request.plus = Pass::kAll;
  return msg::Serialize(request);
}
struct StepsOf : LeftOver, testing::WithParamInterface<PassSteps> {};
INSTANTIATE_TEST_SUITE_P(
    , StepsOf,
    testing::Values(PassSteps{"Star journey", "activity 0\nstars 12", "stars 23", 2'100'000, COLLECT_ACTIVE_REWARD,
                              msg::Serialize(Req_CollectActiveReward{.type = 0})},
                    PassSteps{"Pyramid", "activity 15\npyramid 100", "pyramid 200", 270'000, COLLECT_PASS_AWARD,
                              Taking(Req_CollectPassAward{.type = 7})},
                    PassSteps{"Mission pass", "missions stars 120", "missions stars 180", 1'270'000, COLLECT_PASS_AWARD,
                              Taking(Req_CollectPassAward{.type = 1})},
                    PassSteps{"Machine pass", "machine stars 90", "machine stars 110", 1'140'000,
                              COLLECT_NT_PASS_REWARD,
                              Taking(Req_ColNewThemePassReward{.themeID = 1068, .themeOrder = 1})}));

TEST_P(StepsOf, ArePaidOnceEach) {
  const auto& [mail, first, later, coins, command, request] = GetParam();
  Say(GET_NEW_THEME_MISSION, Req_GetNewThemeMission{.newThemeID = 1068, .taskMill = (now + 20 * kDaySeconds) * 1000});
  const std::int64_t before = ServerPlayer().coins;
  for (const char* const wishes : {first, later}) {
    Wish(wishes);
    const std::int64_t had = ServerPlayer().coins;
    Module<GFW_GamePrivate>().SendGamePrivate(command, request);
    RunFor(0.1);
    const std::int64_t has = ServerPlayer().coins;
    EXPECT_GT(has, had);
    Module<GFW_GamePrivate>().SendGamePrivate(command, request);
    RunFor(0.1);
    EXPECT_EQ(ServerPlayer().coins, has) << "paid twice";
  }
  EXPECT_EQ(ServerPlayer().coins - before, coins);
  now += 28 * kDaySeconds;
  AskForAll();
  EXPECT_EQ(Coins(mail), std::vector<std::int64_t>{});
}

TEST_F(LeftOver, ChestsOfTheChallengeOpenWithoutKeysWhenItIsOver) {
  Wish("challenge game 0");
  const auto game = msg::Parse<ChallengeGameInfo>(players->LoadValue(ServerPlayer().userID, "challenge game"));
  game->multi = 2;
  game->box = {1, 3};
  players->SaveValue(ServerPlayer().userID, "challenge game", msg::Serialize(*game));
  for (int period = 0; period < 3; ++period) {
    now += 14 * kDaySeconds;
    AskForAll();
    EXPECT_EQ(Coins("Challenge"), std::vector<std::int64_t>{2 * (60'000 + 400'000)});
  }
}

TEST_F(LeftOver, AClubsRewardsComeOnceEvenIfOnlyItsRankingIsOpened) {
  constexpr int kClubs = 106;
  Wish("club 3\nclub points 450\nclub season");
  now += 28 * kDaySeconds;
  for (int time = 0; time < 3; ++time) {
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kClubs});
    EXPECT_EQ(Mails("Club season").size(), 1);
  }
}

TEST_F(LeftOver, CoinsFromAClubComeEvenAfterLeavingIt) {
  Wish("club 1");
  Req_SyncClubChat request{.type = 2};
  request.itemHelp = ItemHelp{.itemType = 0};
  Say(SYNC_CLUB_CHAT, request);
  now += kDaySeconds;
  Say(OPER_CLUB_INFO, Req_OperClubInfo{.oper = 4});
  EXPECT_EQ(Coins("Lucky Lions"), std::vector<std::int64_t>{500'000});
}

TEST_F(LeftOver, IsKeptDuringALongAbsence) {
  Wish("missions 3");
  now += kDaySeconds;
  AskForAll();
  for (int month = 0; month < 3; ++month) {
    now += 40 * kDaySeconds;
    Reconnect();
    AskForAll();
    EXPECT_FALSE(Coins("Daily missions").empty()) << month;
  }
}

TEST_F(LeftOver, BringsAnOfferPaidInAnOlderVersion) {
  constexpr std::int32_t kOffer = 703;
  Wish("activity 1\noffers 3");
  players->SaveValue(ServerPlayer().userID, "paid offer", "3");
  for (int login = 0; login < 2; ++login) {
    AskForAll();
    EXPECT_EQ(Coins("Treasure Trail"), std::vector{8'000'000 * ServerPlayer().packWorth});
  }
  EXPECT_FALSE(store.Paid(ServerPlayer().userID, kOffer)) << "it is already bought";
}

// Unclaimed coins of a month card come by mail, as the game may have no page for collecting them.
TEST_F(LeftOver, DaysOfAMonthCardAreAllPaid) {
  const auto live = [this](int days) {
    now += days * kDaySeconds;
    // The days of a month card depend on the computer's clock, and not only on the gateway's time `now`.
    Time::SetWallMillis(now * 1000);
    AskForAll();
  };
  live(0);
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, 801));
  constexpr std::int64_t kDaily = 5'000'000;
  live(1);
  EXPECT_EQ(Coins("Premium Card"), std::vector{kDaily});
  const std::int64_t before = ServerPlayer().coins;
  Say(COLLECT_MONTH_CARD_REWARD, Req_ColMonthCard{.mcType = 0});
  EXPECT_EQ(ServerPlayer().coins - before, kDaily);
  live(1);
  EXPECT_EQ(Coins("Premium Card"), std::vector{kDaily}) << "yesterday's coins are already collected";
  live(40);
  EXPECT_EQ(Coins("Premium Card"), (std::vector{kDaily, 28 * kDaily}));
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, 801));
  live(2);
  EXPECT_EQ(Coins("Premium Card"), (std::vector{kDaily, 28 * kDaily, 2 * kDaily}));
}

TEST_F(LeftOver, AMachineThatIsNoLongerNewHasNoMissions) {
  constexpr std::int32_t kMachine = 1068, kScene = 168, kFirstMission = 10;
  Say(GET_NEW_THEME_MISSION, Req_GetNewThemeMission{.newThemeID = kMachine, .taskMill = (now + kDaySeconds) * 1000});
  now += 2 * kDaySeconds;
  AskForAll();
  SitDown(kScene);
  for (int spin = 0; spin < kFirstMission; ++spin) {
    Want("nothing");
    Spin(30'000);
  }
  AskForAll();
  EXPECT_EQ(Coins("Machine pass"), std::vector<std::int64_t>{});
}

// The gateway's clock is ten days ahead when the player pays. Later, the clock is right.
TEST_F(LeftOver, AMonthCardPaysAMonthEvenIfTheClockWasAhead) {
  const std::int64_t paidAt = now;
  Time::SetWallMillis(paidAt * 1000);
  now += 10 * kDaySeconds;
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, 801));
  for (const int days : {35, 36}) {
    now = paidAt + days * kDaySeconds;
    Time::SetWallMillis(now * 1000);
    AskForAll();
    EXPECT_EQ(Coins("Premium Card"), std::vector{30 * std::int64_t(5'000'000)}) << days;
  }
}

// A new version of the gateway may begin a season on another day. A paid pass must still last as long as promised.
TEST_F(LeftOver, APaidPassLastsAsLongAsPromised) {
  constexpr std::int32_t kPass = 2401;
  const auto ask = [this](std::int64_t days) {
    Say(GET_NEW_THEME_MISSION,
        Req_GetNewThemeMission{.newThemeID = 1068, .taskMill = (now + days * kDaySeconds) * 1000});
  };
  ask(23);
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kPass));
  Wish("machine stars 200");
  ask(4);
  for (const std::int64_t days : {22, 1}) {
    EXPECT_TRUE(Coins("Machine pass").empty()) << days;
    now += days * kDaySeconds;
    AskForAll();
  }
  EXPECT_FALSE(Coins("Machine pass").empty());
}

// The player orders the pass before the season ends, and pays later. The pass must still pay all levels that the player
// has reached.
TEST_F(LeftOver, APassPaidAfterItsSeasonPaysTheLevelsReached) {
  struct Late {
    const char *mail, *wishes;
    std::int32_t pass;
  };
  for (const auto& [mail, wishes, pass] : {Late{"Challenge", "challenge pass 40", 1510},
                                           {"Quest", "journey\ncities 3", 711},
                                           {"Mission pass", "missions stars 120", 2201}}) {
    for (const bool isLate : {true, false}) {
      Wish(wishes);
      Order order = store.Begin(ServerPlayer().userID, pass);
      now += 28 * kDaySeconds;
      AskForAll();
      if (!isLate) order = store.Begin(ServerPlayer().userID, pass);
      const std::size_t before = Coins(mail).size();
      EXPECT_TRUE(store.Paid(order));
      EXPECT_EQ(Coins(mail).size(), before + isLate) << mail;
      now += 28 * kDaySeconds;
      AskForAll();
    }
  }
}

// The player pays for a pass and for marbles after the event has ended. Both must still bring their rewards by mail.
TEST_F(LeftOver, AMarblePassAndMarblesPaidTooLateStillBringWhatTheyAdd) {
  constexpr std::int32_t kDiamondPass = 2322, kMarbles = 2311;
  Wish("holiday 1\nholiday points 100");
  const Order orders[] = {store.Begin(ServerPlayer().userID, kDiamondPass),
                          store.Begin(ServerPlayer().userID, kMarbles)};
  now += 14 * kDaySeconds;
  AskForAll();
  for (const Order& order : orders) {
    const std::size_t before = Coins("Marble fest").size();
    EXPECT_TRUE(store.Paid(order));
    EXPECT_EQ(Coins("Marble fest").size(), before + 1);
  }
}

// The player has chosen no numbers for the tickets. With 200 tickets, at least one wins.
TEST_F(LeftOver, LotteryTicketsWithoutNumbersTakePartInTheDraw) {
  Wish("activity 5\ntickets 200");
  now += 3 * kDaySeconds;
  AskForAll();
  EXPECT_THAT(Coins("Lottery"), testing::ElementsAre(testing::Ge(3'000'000)));
}

// The mail pays the pass's gifts, the chests of two cities, and a spin of the island's wheel.
TEST_F(LeftOver, TheQuestPaysEverythingReached) {
  Wish("journey\ncities 2");
  now += 28 * kDaySeconds;
  AskForAll();
  EXPECT_THAT(Coins("Quest"), testing::ElementsAre(testing::Gt(150'000)));
}

TEST_F(LeftOver, TheNextTravelAlbumPaysItsRowsAgain) {
  static constexpr int kLast = 110;
  const auto fillPage = [this] {
    Wish("travel page 0 1\ncases 4 1");
    const std::int64_t before = ServerPlayer().coins;
    Say(ISLAND_WILD_STAMP_EXCHANGE, Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = kLast, .num = 1}});
    return ServerPlayer().coins - before;
  };
  EXPECT_EQ(fillPage(), (3 * 100'000 + 500'000) * 120 / 100);
  EXPECT_EQ(fillPage(), 0) << "the page is already full";
  now += 28 * kDaySeconds;
  AskForAll();
  EXPECT_EQ(fillPage(), (3 * 100'000 + 500'000) * 120 / 100);
}

// Players collect the ranking's prize on the quest's map. After a long absence, the prize comes by mail.
TEST_F(LeftOver, APlaceInTheQuestsRankingIsPaidEvenAfterALongAbsence) {
  Wish("journey\njourney ends 2");
  EXPECT_EQ(Coins("Quest ranking"), std::vector<std::int64_t>{});
  Wish("journey ends 1");
  EXPECT_EQ(Coins("Quest ranking"), std::vector<std::int64_t>{3'600'000});
  const std::int64_t before = ServerPlayer().coins;
  for (int time = 0; time < 2; ++time) {
    Say(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = 1});
    EXPECT_EQ(ServerPlayer().coins, before + 6'000'000) << "the last season's prize, once";
  }
}

TEST_F(LeftOver, DuplicatesOfAFullAlbumArePaidAsInTheStarHouse) {
  StampAlbums albums(host);
  std::vector<std::int32_t> counts(StampRules::kAlbum, 1);
  counts[0] = 41;
  albums.KeepCounts(ServerPlayer(), counts);
  UserStampInfo standing = albums.Standing(ServerPlayer());
  standing.seasonReTime = now * 1000;
  albums.Keep(ServerPlayer(), standing);
  const std::int64_t before = ServerPlayer().coins;
  Say(RESET_CUR_SEASON_STAMP, Req_ResetCurSeasonStamp{.clickType = 0});
  EXPECT_EQ(Coins("Stamp album"), std::vector<std::int64_t>{2'000'000});
  EXPECT_EQ(ServerPlayer().coins, before);
}

TEST_F(LeftOver, AMailHoldsGoodsOfAnyKind) {
  constexpr std::int32_t kKeys = 30'002, kDoubleExp = 2;
  RewardInfo left{.coin = 500, .gold = 7};
  left.rewardGoods.push_back(Pro_GoodsInfo{.id = kKeys, .type = 1, .num = 3});
  left.propInfo.push_back(PropExpireInfo{.propID = kDoubleExp, .time = 600});
  const Player before = ServerPlayer();
  Mailbox(host).SendLeft(ServerPlayer(), "Anything", left);
  const std::int32_t id = Mails("Anything").at(0)->mailID;
  GatewayClient& client = *gateway.Clients().back();
  for (int time = 0; time < 2; ++time) {
    Req_GivingMailRewardInfo open;
    open.mailIDs = open.giftPid = {id};
    Say(GIVING_MAIL_REWARD_INFO, open);
    basehall::Req_GetMailGiving collect;
    collect.mailIDs = {id};
    gateway.Answer(client, {{basehall::CmdIDGetMailGivingMsg}, msg::Serialize(collect)});
    EXPECT_EQ(ServerPlayer().coins, before.coins + 500);
    EXPECT_EQ(ServerPlayer().diamonds, before.diamonds + 7);
    EXPECT_EQ(goods.Count(ServerPlayer(), kKeys), 3);
    EXPECT_EQ(goods.Timed(ServerPlayer(), kDoubleExp).size(), 1);
  }
}

}  // namespace
