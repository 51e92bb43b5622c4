// The marble table's wins, and the rewards for gold marbles.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/holiday/holidays.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr int kSilver = Holidays::kSilverMarble, kGold = Holidays::kGoldMarble, kHoles = 8;

struct MarbleRules : FeaturesTest {
  MarbleRules() {
    ServerPlayer().level = 20;
    Reconnect();
    Wish("holiday 1\n");
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
  }
  int Has(int marbles) { return goods.Count(ServerPlayer(), marbles); }
  void Hold(int marbles, int count) { goods.Add(ServerPlayer(), marbles, count - Has(marbles)); }
  const HolidayCfg& Told() { return *told->cfg->holidayCfg; }

  LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
};

std::vector<std::pair<int, std::int64_t>> KindsOf(const RewardInfo& reward) {
  std::vector<std::pair<int, std::int64_t>> kinds;
  for (const auto& goods : GoodsLists::Of(reward)) kinds.emplace_back(*goods->type, *goods->num);
  return kinds;
}

// Higher bets bring more points for the pass, as the game's tip says.
TEST_F(MarbleRules, PassPointsGrowUpToTheHighestBet) {
  constexpr int kSpins = 4;  // points come after this number of spins
  ServerPlayer().coins = 100'000'000;
  SitDown();
  const Holidays fest(host);
  std::vector<int> points;
  for (const std::int64_t bet : machine->entered->betList) {
    const int before = fest.Of(ServerPlayer())->passInfo->exp;
    for (int spin = 0; spin < kSpins; ++spin) {
      Want("nothing");
      Spin(bet);
    }
    points.push_back(fest.Of(ServerPlayer())->passInfo->exp - before);
  }
  EXPECT_EQ(points, (std::vector{2, 2, 3, 4, 5, 6}));
}

TEST_F(MarbleRules, AShotPaysByTheWheelAndEachHoleIsAsLikelyAsTheOthers) {
  constexpr int kShots = 500, kBig = 1;
  const LastSaid<Rsp_HolidayMarbleGetMul> wheel(HOLIDAY_MARBLE_GET_MUL);
  const LastSaid<Rsp_HolidayMarbleSpin> shot(HOLIDAY_MARBLE_SPIN);
  const LastSaid<Rsp_CollectMarbleSpinReward> paid(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD);
  struct Drawn {
    int often = 0, holes = 0;
  };
  std::map<int, Drawn, std::greater<>> draws;
  double likely = 0, big = 0;
  int won = 0;
  Hold(kSilver, 5 * kShots);
  for (int i = 0; i < kShots; ++i) {
    const int stake = 1 + i % 3, silver = Has(kSilver), gold = Has(kGold);
    int times = 0, holes = 0;
    for (int asked = 0; asked < 1 + int(i < 9); ++asked) {  // a repeated request gets the same reply
      Say(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul());
      const auto& said = wheel->spinResult;
      EXPECT_TRUE(asked == 0 || (times == said->upMul && holes == said->initHole));
      times = said->upMul, holes = said->initHole;
    }
    EXPECT_EQ(std::ranges::count(Told().marbleMulti, times), 1);
    for (int asked = 0; asked < 1 + int(i < 9); ++asked)
      Say(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = stake + asked});
    EXPECT_EQ(Has(kSilver), silver - stake);
    const bool isBig = shot->spinResult->result == kBig;
    const int added = shot->spinResult->addHole;
    EXPECT_LT(holes + added, kHoles);
    for (int asked = 0; asked < 2; ++asked) Say(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Req_CollectMarbleSpinReward());
    EXPECT_EQ(Has(kGold) - gold, isBig ? stake * times : stake);
    won += Has(kGold) - gold;
    EXPECT_EQ(paid->userHolidayData->cumGoldMarble, won);
    draws[times].often += 1, draws[times].holes += holes;
    likely += (holes + added / 2.0) / kHoles, big += isBig;
  }
  EXPECT_NEAR(big / kShots, likely / kShots, 0.06);
  // Higher multipliers of the wheel come less often, and with fewer open holes.
  ASSERT_EQ(draws.size(), Told().marbleMulti.size());
  Drawn rarer{0, 0};
  for (const auto& [times, drawn] : draws) {
    EXPECT_GT(drawn.often, rarer.often) << times;
    EXPECT_GT(drawn.holes * std::max(1, rarer.often), rarer.holes * drawn.often) << times;
    rarer = drawn;
  }
}

TEST_F(MarbleRules, ShotsThatCannotBePaidAreRefused) {
  const LastSaid<Rsp_HolidayMarbleSpin> shot(HOLIDAY_MARBLE_SPIN);
  Hold(kSilver, 120);
  Say(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 1});  // refused, as the wheel hasn't turned
  Say(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul());
  for (const int stake : {-5, 0, 100}) Say(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = stake});
  Hold(kSilver, 9);
  Say(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 10});
  EXPECT_FALSE(shot.operator->());
  EXPECT_EQ(Has(kSilver), 9);
  Say(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 9});
  EXPECT_TRUE(shot.operator->());
  EXPECT_EQ(Has(kSilver), 0);
}

TEST_F(MarbleRules, EachMilestoneIsPaidOnceAndNotBeforeItIsReached) {
  const LastSaid<Rsp_CollectGoldMarbleReward> paid(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD);
  const Holidays holiday(host);
  const auto collect = [&](int level) {
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    Say(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Req_CollectGoldMarbleReward{.lv = level});
    return std::pair(ServerPlayer().coins - coins, ServerPlayer().diamonds - diamonds);
  };
  constexpr std::pair<std::int64_t, std::int64_t> kNothing;
  int milestone = 0;
  for (const auto& row : Told().goldMarbleReward) {
    ++milestone;
    const auto state = holiday.Of(ServerPlayer());
    state->cumGoldMarble = row->goldNum - 1;
    holiday.Keep(ServerPlayer(), *state);
    EXPECT_EQ(collect(milestone), kNothing);
    state->cumGoldMarble = *row->goldNum;
    holiday.Keep(ServerPlayer(), *state);
    const auto won = collect(milestone);
    const GoodsCfg& promised = *row->reward.front();
    EXPECT_EQ(KindsOf(*paid->rewardInfo).at(0), std::pair(int(*promised.type), std::int64_t(*promised.num)));
    EXPECT_EQ(won.first, promised.type == 1 ? *promised.num : 0);
    EXPECT_EQ(won.second, promised.type == 2 ? *promised.num : 0);
    EXPECT_EQ(collect(milestone), kNothing) << "paid a second time";
  }
  for (const int level : {0, 6}) EXPECT_EQ(collect(level), kNothing);
}

TEST_F(MarbleRules, ReachedMilestonesCountAsUnclaimed) {
  const Holidays holiday(host);
  const std::int64_t first = *Told().goldMarbleReward.front()->reward.front()->num;
  for (const int missing : {1, 0}) {
    const auto state = holiday.Of(ServerPlayer());
    state->cumGoldMarble = Told().goldMarbleReward.front()->goldNum - missing;
    holiday.Keep(ServerPlayer(), *state);
    for (const std::int64_t left : {missing == 0 ? first : 0, std::int64_t(0)})
      EXPECT_EQ(holiday.TakeUnclaimed(ServerPlayer()).coin, left) << missing;
  }
}

TEST_F(MarbleRules, TheShopTakesItsPriceAndGivesNoMoreThanItHas) {
  const LastSaid<Rsp_exchangeHolidayStore> sold(EXCHANGE_HOLIDAY_STORE_REWARD);
  constexpr int kUnlimited = -1, kAtOnce = 99;
  for (const auto& offer : Told().exchangeCfg) {
    const int most = offer->limitNum == kUnlimited ? kAtOnce : *offer->limitNum, price = offer->point;
    const auto buy = [&](int count, int gold) {
      Hold(kGold, gold);
      Say(EXCHANGE_HOLIDAY_STORE_REWARD, Req_exchangeHolidayStore{.id = *offer->id, .num = count});
      return gold - Has(kGold);
    };
    EXPECT_EQ(buy(1, price - 1), 0);
    EXPECT_EQ(buy(most + 1, price * (most + 1)), 0);
    EXPECT_EQ(buy(0, price), 0);
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    const GoodsCfg& goods = *offer->cfg.front();
    EXPECT_EQ(buy(1, price), price);
    if (most > 1) EXPECT_EQ(buy(most - 1, price * most), price * (most - 1));
    EXPECT_EQ(ServerPlayer().coins - coins, goods.type == 1 ? goods.num * most : 0) << *offer->id;
    EXPECT_EQ(ServerPlayer().diamonds - diamonds, goods.type == 2 ? goods.num * most : 0) << *offer->id;
    EXPECT_EQ(KindsOf(*sold->reward).at(0).first, *goods.type);
    EXPECT_EQ(*sold->num, offer->limitNum == kUnlimited ? kUnlimited : 0);
    EXPECT_EQ(buy(1, price), offer->limitNum == kUnlimited ? price : 0) << "sold out";
  }
}

// After a purchase, the page offers a more expensive pack, if there is one.
TEST_F(MarbleRules, AnExpensivePurchaseBringsMoreExpensiveOffers) {
  constexpr int kFirst = 2311, kShown = 3, kSkips = 100'001;
  const Holidays holiday(host);
  int last = 1;
  for (const int place : {0, 1, 0, 2, 3, 4, 0}) {
    const auto product = store.Begin(ServerPlayer().userID, kFirst + place).product;
    const int silver = Has(kSilver), skips = Has(kSkips);
    const std::int64_t coins = ServerPlayer().coins;
    EXPECT_TRUE(store.Paid(ServerPlayer().userID, kFirst + place));
    EXPECT_EQ(ServerPlayer().coins - coins, *product->props[0]->num);
    EXPECT_EQ(Has(kSkips) - skips, *product->props[1]->num);
    EXPECT_EQ(Has(kSilver) - silver, *product->props[2]->num);
    const int gear = holiday.Of(ServerPlayer())->marblePackGear;
    EXPECT_GE(gear, last);
    last = gear;
    const int dearest = gear - 1 + kShown - 1;
    EXPECT_GE(dearest, std::min(place + 1, 4));
    EXPECT_LE(dearest, 4);
  }
}

TEST_F(MarbleRules, OnlyTheFirstHolidayStartsWithFreeMarbles) {
  for (const int given : {10, 0}) {
    for (int visit = 0; visit < 2; ++visit) {
      Say(HOLIDAY_GET_FIRST_SEND, Req_HolidaySendMarble());
      EXPECT_EQ(Has(kSilver), given);
    }
    now += 40 * kDaySeconds;
    Wish("holiday 1\n");
  }
}

}  // namespace
