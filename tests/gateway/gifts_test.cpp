// Gifts and packs: what they pay, to which players, when and how often.

#include "features_fixture.h"

#include "base/time_units.h"
#include "engine/time.h"
#include "gateway/features/shop/shop_products.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

struct Gifts : FeaturesTest {
  Gifts() {
    now = now / kDaySeconds * kDaySeconds + 20 * kHourSeconds;
    ServerPlayer().level = 20;
    ServerPlayer().createTime = now - 10 * kDaySeconds;
    LogIn();
  }
  void LogIn() {
    Reconnect();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
  }
  void Buy(int item) { EXPECT_TRUE(store.Paid(ServerPlayer().userID, item)); }
  std::int64_t GainOf(const std::function<void()>& step) {
    const std::int64_t before = ServerPlayer().coins;
    step();
    return ServerPlayer().coins - before;
  }
  static std::int64_t CoinsIn(const std::vector<msg::Sub<GoodsCfg>>& goods) {
    std::int64_t coins = 0;
    for (const auto& each : goods) coins += each->type == 1 ? *each->num : 0;
    return coins;
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
};

// The pack pays one reward a day, in the order in which it shows them.
TEST_F(Gifts, ASpecialPackPaysWhatItShowsOnThreeDays) {
  constexpr int kFirstItem = 1'001;
  const auto collect = [this](int gear, int day) {
    return GainOf([&] { Say(COLLECT_FIRST_PAY_AWARD, Req_CollectFirstPay{.gear = gear, .day = day}); });
  };
  for (const int gear : {0, 1, 2}) {
    SCOPED_TRACE(gear);
    EXPECT_EQ(collect(gear, 0), 0) << "not bought";
    const Order again = store.Begin(ServerPlayer().userID, kFirstItem + gear);
    Buy(kFirstItem + gear);
    EXPECT_FALSE(store.Paid(ServerPlayer().userID, kFirstItem + gear)) << "it is already bought";
    const auto& first = told->cfg->firstPayCfg->GearCfg[std::size_t(gear)]->dayCfg[0]->propList;
    EXPECT_EQ(GainOf([&] { store.Paid(again); }), CoinsIn(first))
        << "an order from before the purchase still brings coins";
    // The steps of `now` in this loop add up to a day: 3 + 16 + 5 hours.
    for (int day = 0; day < 3; ++day, now += 5 * kHourSeconds) {
      if (day < 2) EXPECT_EQ(collect(gear, day + 1), 0) << "not yet";
      EXPECT_EQ(collect(gear, day),
                CoinsIn(told->cfg->firstPayCfg->GearCfg[std::size_t(gear)]->dayCfg[std::size_t(day)]->propList))
          << day;
      now += 3 * kHourSeconds;
      if (day < 2) EXPECT_EQ(collect(gear, day + 1), 0) << "the same day";
      now += 16 * kHourSeconds;
    }
    EXPECT_EQ(collect(gear, 2), 0) << "all is paid";
  }
}

TEST_F(Gifts, ABoostPacksStepsComeWithTheirLevels) {
  constexpr int kItem = 901;
  const auto collect = [this](int step) {
    return GainOf([&] { Say(COLLECT_ACCEL_UP_AWARD, Req_CollectAccelUpAward{.index = step}); });
  };
  const auto pack = told->cfg->accelCfg->itemCfg[0];
  EXPECT_EQ(collect(1), 0);
  Buy(kItem);
  for (const int step : {1, 2}) {
    ServerPlayer().level = 20 + pack->upCfg[std::size_t(step)]->upLevel - 1;
    EXPECT_EQ(collect(step), 0) << step;
    ServerPlayer().level += 1;
    EXPECT_EQ(collect(step), CoinsIn(pack->upCfg[std::size_t(step)]->propList)) << step;
    EXPECT_EQ(collect(step), 0) << step;
  }
  LogIn();
  EXPECT_EQ(told->info->accelInfo->accelItemID, 0) << "the next pack can be bought";
}

// A pack says how much more it is worth than the store's coins for the same price. Only the pack's coins are compared.
TEST_F(Gifts, PacksAreWorthWhatTheySay) {
  const LastSaid<Rsp_GetStoreInfo> shelves(GET_STORE_INFO);
  const LastSaid<Rsp_GetUserMonthCardInfo> cards(GET_MONTH_CARD_INFO);
  Say(GET_STORE_INFO, Req_GetStoreInfo());
  Say(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo());
  const auto expect = [&](int item, std::int64_t coins, int unit) {
    const auto& packs = shelves->storeInfo->productInfos;
    const auto pack = *std::ranges::find(packs, item, [](const auto& each) { return *each->itemID; });
    const auto* const usual = std::ranges::find(kStorePacks, *pack->price, &StorePack::price);
    EXPECT_EQ(coins * unit, pack->labelAttr * usual->amount * ServerPlayer().packWorth) << item;
  };
  std::int64_t boost = 0;
  for (const auto& step : told->cfg->accelCfg->itemCfg[0]->upCfg) boost += CoinsIn(step->propList);
  expect(901, boost, 100);
  for (const int kind : {0, 1}) {
    const std::int64_t daily = CoinsIn(cards->monthCardRewardCfg[std::size_t(kind)]->goods);
    expect(801 + kind, GainOf([&] { Buy(801 + kind); }) + 30 * daily, 1);
  }
}

TEST_F(Gifts, AMonthCardPaysEachOfItsThirtyDays) {
  constexpr int kFirstItem = 801;
  const LastSaid<Rsp_GetUserMonthCardInfo> cards(GET_MONTH_CARD_INFO);
  const auto collect = [this](int kind) {
    return GainOf([&] { Say(COLLECT_MONTH_CARD_REWARD, Req_ColMonthCard{.mcType = kind}); });
  };
  for (const int kind : {0, 1}) {
    SCOPED_TRACE(kind);
    EXPECT_EQ(collect(kind), 0);
    // The days of a month card depend on the computer's clock, and not only on the gateway's time `now`.
    Time::SetWallMillis(now * 1000);
    Buy(kFirstItem + kind);
    Say(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo());
    const std::int64_t daily = CoinsIn(cards->monthCardRewardCfg[std::size_t(kind)]->goods);
    for (int day = 0; day < 30; ++day, now += kDaySeconds, Time::SetWallMillis(now * 1000)) {
      EXPECT_EQ(collect(kind), daily) << day;
      EXPECT_EQ(collect(kind), 0) << day;
      EXPECT_EQ(collect(1 - kind), 0) << "the other card pays nothing";
    }
    EXPECT_EQ(collect(kind), 0) << "the card has expired";
  }
}

TEST_F(Gifts, ARevealedPackStaysForFourHours) {
  const LastSaid<Rsp_GetLimitedTimePack> offer(GET_LIMITED_TIME_PACK);
  const auto choose = [&](int pack) {
    Say(GET_LIMITED_TIME_PACK, Req_GetLimitedTimePack{.isLogin = 1, .choose = pack});
    return int(*offer->choose);
  };
  EXPECT_EQ(choose(2), 2);
  EXPECT_EQ(offer->deadLine / 1000 - now, 4 * kHourSeconds);
  now += 4 * kHourSeconds - 60;
  EXPECT_EQ(choose(0), 2);
  now += 61;
  EXPECT_EQ(choose(0), 0);
  Buy(1301);
  EXPECT_EQ(choose(1), 1) << "a purchase allows a new choice";
}

TEST_F(Gifts, RescuePacksGrowTwice) {
  const LastSaid<Rsp_GetStoreInfo> shelves(GET_STORE_INFO);
  Say(GET_STORE_INFO, Req_GetStoreInfo());
  std::vector<std::int64_t> coins;
  for (const int gear : {1, 2, 3, 3}) {
    EXPECT_EQ(told->info->userBrokenPackInfo->brokenGear, gear);
    const auto& packs = told->cfg->brokenPackCfg->brokenPackGear[std::size_t(gear - 1)]->brokenPack;
    std::int64_t sum = 0;
    for (const auto& pack : packs) {
      const auto product = std::ranges::find(shelves->storeInfo->productInfos, *pack->itemID,
                                             [](const auto& each) { return std::int32_t(*each->itemID); });
      const std::int64_t its = RewardOf(**product).coin;
      if (pack.get() == packs.back().get()) EXPECT_EQ(its, sum) << "the last pack has the coins of the other three";
      sum += its;
    }
    coins.push_back(sum);
    Say(CLOSE_BROKEN_PACK_INFO, Req_CloseBrokenPack());
    LogIn();
  }
  EXPECT_LT(coins[0], coins[1]);
  EXPECT_LT(coins[1], coins[2]);
}

TEST_F(Gifts, AreOfferedFromTheSecondDayOnAndWithTheirLevels) {
  struct Offered {
    int special, boost, reveal, rescue, regular;
    bool operator==(const Offered&) const = default;
  };
  const auto offered = [this](std::int64_t age, int level) {
    ServerPlayer().createTime = now - age;
    ServerPlayer().level = level;
    LogIn();
    const auto& cfg = *told->cfg;
    return Offered{level >= cfg.firstPayCfg->lockLv, level >= cfg.accelCfg->lockLv, level >= cfg.ltPackCfg->ejectLVCfg,
                   !cfg.brokenPackCfg->brokenPackGear.empty(), told->info->userRGPackInfo->hide == 0};
  };
  EXPECT_EQ(offered(kDaySeconds - 60, 50), Offered{});
  EXPECT_EQ(offered(kDaySeconds, 50), (Offered{1, 1, 1, 1, 1}));
  EXPECT_EQ(offered(kDaySeconds, 4), (Offered{0, 0, 0, 1, 0}));
  EXPECT_EQ(offered(kDaySeconds, 5), (Offered{0, 0, 0, 1, 1}));
  EXPECT_EQ(offered(kDaySeconds, 8), (Offered{1, 0, 0, 1, 1}));
  EXPECT_EQ(offered(kDaySeconds, 10), (Offered{1, 0, 1, 1, 1}));
  EXPECT_EQ(offered(kDaySeconds, 12), (Offered{1, 1, 1, 1, 1}));
}

// The offer's page promises a multiple of the coins that the store sells for the same price.
TEST_F(Gifts, TheFirstPurchaseIsOfferedOnceADayAndWorthWhatItSays) {
  const LastSaid<Rsp_GetDollarPur> first(GET_USER_DOLLAR_PUR);
  const LastSaid<Rsp_GetStoreInfo> shelves(GET_STORE_INFO);
  const auto isOffered = [&] {
    Say(GET_USER_DOLLAR_PUR, Req_GetDollarPur());
    return first->openStore == 1;
  };
  ServerPlayer().paid = 0;
  for (int day = 0; day < 2; ++day, now += kDaySeconds) {
    EXPECT_TRUE(isOffered());
    Say(SET_USER_OPEN_STORE, Req_SetOpenStore());
    EXPECT_FALSE(isOffered());
  }
  EXPECT_EQ(first->pur, 0);
  Say(GET_STORE_INFO, Req_GetStoreInfo());
  const auto coins = [&](int item) {
    for (const auto& product : shelves->storeInfo->productInfos)
      if (product->itemID == item) return RewardOf(*product).coin;
    return decltype(RewardInfo().coin)();
  };
  const struct {
    int item, ofStore, times;
  } cases[] = {{601, 339, 16}, {602, 340, 25}, {603, 341, 50}, {604, 339, 7},
               {605, 340, 10}, {606, 341, 16}, {1201, 340, 3}};
  for (const auto& each : cases) EXPECT_EQ(coins(each.item), each.times * coins(each.ofStore)) << each.item;
  Buy(604);
  isOffered();
  EXPECT_EQ(first->pur, 1);
}

}  // namespace
