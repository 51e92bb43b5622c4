// The dream town's boxes, taxes and ranking pay what the configuration promises.

#include "base/time_units.h"
#include "features_fixture.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;

namespace {

constexpr std::int32_t kFirstBox = 100011, kKinds = 4, kWildBox = 100015, kRank = 103;

struct DreamTownGateway : FeaturesTest {
  DreamTownGateway() {
    // A player with high bets, whose prizes are larger than a beginner's.
    ServerPlayer().level = 60, ServerPlayer().usualBet = 600'000, ServerPlayer().coins = 60'000'000;
    Reconnect();
    LookAgain();
  }
  void LookAgain() {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Say(GET_DREAM_TOWN_INFO, Req_GetDreamTownData());
  }
  const DreamTownCfg& Cfg() const { return *told->cfg->dreamTownCfg; }
  const UserDreamTownData& Town() {
    Say(GET_DREAM_TOWN_INFO, Req_GetDreamTownData());
    return *town->userDreamTownData;
  }
  int Boxes() {
    int count = 0;
    for (std::int32_t box = kFirstBox; box <= kWildBox; ++box) count += goods.Count(ServerPlayer(), box);
    return count;
  }
  std::int64_t RankPoints() {
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kRank});
    return *list->rankInfoList.back()->score;  // the last entry is the player's own
  }
  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetDreamTownData> town{GET_DREAM_TOWN_INFO};
  const LastSaid<Rsp_GetRankList> list{GET_RANK_LIST};
};

// Opens boxes until the town is built, and then goes on: from then on, points count for the ranking.
TEST_F(DreamTownGateway, EachPointCountsAndEachStepPaysWhatWasPromised) {
  const LastSaid<Rsp_OpenBookNormalBox> opened(OPEN_BOOK_NORMAL_BOX);
  const LastSaid<Rsp_OpenBookWildBox> wild(OPEN_BOOK_WILD_BOX);
  const LastSaid<RankCommonAddPoint> ranked(RANK_COMMON_POINT_OUT);
  const std::vector<std::int32_t> steps = Cfg().bookCfg.front()->lvExp;
  const std::int32_t forWildBox = steps.at(5), forRankPoint = steps.at(6);
  std::int64_t points = 0, wildBoxes = 0, crowns = 0;
  std::vector<std::int32_t> stars(6);
  bool isFinished = false;
  const auto check = [&](const auto& answer, std::int64_t before, int wildBefore) {
    std::int64_t paid = answer->finalRewardInfo ? *answer->finalRewardInfo->coin : 0, promised = 0;
    for (const auto& each : answer->addPoint) points += *each->addPoint;
    if (answer->rankPointAdd && answer->rankPointAdd->rankRewardInfo)
      paid += *answer->rankPointAdd->rankRewardInfo->coin;
    const int won = goods.Count(ServerPlayer(), kWildBox) - wildBefore;
    wildBoxes += won;
    const UserDreamTownData& now = Town();
    const std::int64_t rankPoints = RankPoints();
    std::int64_t counted = forWildBox * wildBoxes + forRankPoint * rankPoints;
    for (std::size_t book = 0; book < stars.size(); ++book) {
      const std::int32_t lit = std::min(now.bookLevel[book], 5);
      counted += std::accumulate(steps.begin(), steps.begin() + lit, std::int64_t(now.bookExp[book]));
      EXPECT_LT(now.bookExp[book], steps[std::size_t(now.bookLevel[book])]);
      for (; stars[book] < lit; ++stars[book]) {
        const std::int64_t star = *Cfg().bookCfg[book]->lvReward[std::size_t(stars[book])]->num;
        // The reply doesn't name the coins for a star, so `paid` takes them from the configuration.
        promised += star, paid += star;
      }
    }
    EXPECT_EQ(counted, points);
    const bool areAllBuilt = stars == std::vector<std::int32_t>(6, 5);
    if (areAllBuilt && !std::exchange(isFinished, true)) promised += *Cfg().finalReward.front()->num;
    EXPECT_EQ(now.bookLevel.front() == 6, areAllBuilt);
    const auto pay = [&](std::int64_t crown, const GoodsCfg& prize) {
      if (crown > crowns && crown <= rankPoints) promised += *prize.num;
    };
    for (const auto& crown : Cfg().crownProgress) pay(crown->crownNum, *crown->crownGoods);
    const DreamTownUpCrown& up = *Cfg().upCrown;
    for (std::int64_t crown = up.crownUpNum + up.intervalNum; crown <= rankPoints; crown += up.intervalNum)
      pay(crown, *up.crownGoods);
    if (rankPoints > crowns) EXPECT_EQ(*ranked->userPoint, rankPoints);
    crowns = rankPoints;
    EXPECT_EQ(ServerPlayer().coins - before, promised);
    EXPECT_EQ(paid, promised);
  };
  for (int round = 0; RankPoints() < 120; ++round) {
    ASSERT_LT(round, 400);
    SCOPED_TRACE(round);
    const std::int32_t kind = round % kKinds, count = 1 + round / 60;
    const bool isAll = round % 3 == 0;  // true: opens all boxes at once; false: opens one
    goods.Add(ServerPlayer(), kFirstBox + kind, count);
    std::int64_t before = ServerPlayer().coins;
    int wildBefore = goods.Count(ServerPlayer(), kWildBox);
    const int boxes = Boxes() - wildBefore;
    Say(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = isAll ? 0 : kFirstBox + kind});
    EXPECT_EQ(std::reduce(opened->userItemNum.begin(), opened->userItemNum.end()), isAll ? boxes : 1);
    EXPECT_EQ(Boxes() - goods.Count(ServerPlayer(), kWildBox), isAll ? 0 : boxes - 1);
    check(opened, before, wildBefore);
    if (goods.Count(ServerPlayer(), kWildBox) == 0 || ::testing::Test::HasFailure()) continue;
    before = ServerPlayer().coins, wildBefore = goods.Count(ServerPlayer(), kWildBox) - 1;
    const std::int32_t book = round % 6 + 1;
    Say(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = book});
    EXPECT_EQ(*wild->addPoint.front()->bookID, book);
    EXPECT_EQ(*wild->addPoint.front()->addPoint, *Cfg().bookCfg.front()->wildAddPoint);
    check(wild, before, wildBefore);
  }
}

TEST_F(DreamTownGateway, ABetterBoxHelpsMoreTownsAndEachOfThemMore) {
  const LastSaid<Rsp_OpenBookNormalBox> opened(OPEN_BOOK_NORMAL_BOX);
  std::int32_t last = 0;
  for (std::int32_t kind = 0; kind < kKinds; ++kind) {
    goods.Add(ServerPlayer(), kFirstBox + kind, 1);
    Say(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = kFirstBox + kind});
    ASSERT_EQ(opened->addPoint.size(), std::size_t(kind) + 1);
    for (const auto& town : opened->addPoint) EXPECT_GT(*town->addPoint, last);
    last = opened->addPoint.front()->addPoint;
  }
}

TEST_F(DreamTownGateway, TwelveSpinsFindABoxOnceTheLoungeIsOpen) {
  const LastSaid<Rsp_OutBookBox> found(OUT_BOOK_BOX_FROM_SPIN);
  ServerPlayer().coins = 100'000'000;
  SitDown();
  const struct {
    int level, spins, boxes;
  } cases[] = {{7, 12, 0}, {8, 11, 0}, {8, 1, 1}, {30, 11, 1}, {30, 1, 2}};
  for (const auto& each : cases) {
    ServerPlayer().level = each.level;
    for (int spin = 0; spin < each.spins; ++spin) Want("nothing"), Spin(30'000);
    EXPECT_EQ(Boxes(), each.boxes);
    if (each.boxes == 0) continue;
    EXPECT_GT(goods.Count(ServerPlayer(), msg::Parse<Pro_GoodsInfo>(*found->box.front()->param)->id), 0);
  }
}

TEST_F(DreamTownGateway, ABoxIsFreeEveryFourHours) {
  const LastSaid<Rsp_ColBookRanBoxReward> box(COLLECT_BOOK_RANDOM_BOX);
  const std::pair<std::int64_t, int> cases[] = {{0, 1}, {4 * kHourSeconds - 1, 1}, {1, 2}, {1, 2}};
  for (const auto& [later, boxes] : cases) {
    now += later;
    Say(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward());
    EXPECT_EQ(Boxes(), boxes);
    EXPECT_GT(*box->userDreamTownData->bookRBTime, now * 1000);
  }
}

// Towns without a star pay no taxes. Each further star raises them.
TEST_F(DreamTownGateway, TownsPayTaxesOnceADay) {
  const LastSaid<Rsp_ColBookFreeReward> taxes(COLLECT_BOOK_FREE_AWARD);
  const auto collect = [&](std::int32_t book) {
    const std::int64_t before = ServerPlayer().coins;
    Say(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = book});
    EXPECT_EQ(std::reduce(taxes->rewardCoin.begin(), taxes->rewardCoin.end()), ServerPlayer().coins - before);
    return taxes->bookID;
  };
  using Towns = std::vector<std::int32_t>;
  Wish("dream town 2 1\ndream town 5 3\ndream town 6 5\n");
  EXPECT_EQ(collect(1), Towns{});
  EXPECT_EQ(collect(5), Towns{5});
  const std::int64_t ofThree = taxes->rewardCoin.front();
  EXPECT_EQ(collect(-1), (Towns{2, 6}));
  EXPECT_EQ(collect(-1), Towns{});
  now += kDaySeconds - 1;
  EXPECT_EQ(collect(-1), Towns{});
  now += 1;
  Wish("dream town 5 4\n");
  EXPECT_EQ(collect(-1), (Towns{2, 5, 6}));
  EXPECT_GT(taxes->rewardCoin[1], ofThree);
}

TEST_F(DreamTownGateway, TheFirstBoxIsGivenOnce) {
  for (const int step : {1, 2, 2, 3}) {
    Say(SET_DREAM_TOWN_GUIDE, Req_SetDreamTownGuide{.guideBit = step, .needReward = 1});
    EXPECT_EQ(Boxes(), step > 1);
    EXPECT_EQ(*Town().guideBit, step);
  }
}

TEST_F(DreamTownGateway, ThePlaceInTheRankingFollowsFromPoints) {
  for (const int wished : {0, 1, 2, 37, 100}) {
    SCOPED_TRACE(wished);
    Wish("dream rank " + std::to_string(wished));
    const std::int64_t points = RankPoints();
    const auto& all = list->rankInfoList;
    const int place = all.back()->rank;
    EXPECT_NEAR(place, wished, wished == 100 ? 3 : 0) << "some players have the same points";
    EXPECT_EQ(all.size(), std::size_t(place > 0 ? 102 : 101));
    EXPECT_EQ(*all.back()->userID, ServerPlayer().userID);
    for (int other = 1; other < std::ssize(all); ++other) {
      const auto& entry = *all[std::size_t(other) - 1];
      EXPECT_EQ(*entry.rank, other);
      EXPECT_EQ(entry.userID == ServerPlayer().userID, other == place);
      EXPECT_EQ(entry.score > points, place == 0 || other < place);
    }
    EXPECT_EQ(*list->deadLine, *Cfg().endTime);
  }
}

TEST_F(DreamTownGateway, ASeasonsEndPaysThePlaceAndStartsTheNextSeason) {
  const auto promised = [this](int place) {
    for (const auto& row : told->cfg->dreamTownRankCfg->pointsCfg)
      if (place >= row->rankLimit.front() && place <= row->rankLimit.back()) return *row->reward.front()->num;
    return std::int64_t(0);
  };
  int season = Cfg().season;
  std::size_t mails = Mailbox(host).Of(ServerPlayer())->mail.size();
  for (const int place : {1, 2, 3, 4, 10, 11, 50, 51, 100, 0}) {
    SCOPED_TRACE(place);
    now += 15 * kDaySeconds;
    Wish("dream town 2 3\ndream rank " + std::to_string(place) + "\ndream ends 5");
    const std::int64_t points = RankPoints(), prize = promised(place);
    now += 6;
    LookAgain();
    EXPECT_EQ(*Cfg().season, ++season);
    EXPECT_LE(*Cfg().startTime, now * 1000);
    EXPECT_EQ(Cfg().endTime - Cfg().startTime, 28 * kDaySeconds * 1000);
    EXPECT_EQ(Town().bookLevel, std::vector<std::int32_t>(6));
    EXPECT_EQ(RankPoints(), 0);
    const auto& past = *Town().history.front();
    EXPECT_EQ(*past.season, season - 1);
    EXPECT_EQ(*past.rank, place);
    EXPECT_EQ(*past.rankPoint, points);
    const auto all = Mailbox(host).Of(ServerPlayer())->mail;
    ASSERT_EQ(all.size(), mails += 1 + (place > 0)) << "a mail for unclaimed taxes, and one for the prize";
    if (place > 0) EXPECT_EQ(*all.back()->packages.front()->num, prize);
  }
}

}  // namespace
