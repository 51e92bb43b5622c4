// The store: what the player gets for money, points and keys, and for free.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr int kPoints = 30'001, kKeys = 30'002, kDreamBox = 100'011;
enum Kind { kCoins = 1, kDiamonds = 2, kStamps = 3, kTimed = 4, kThing = 6 };

struct StoreRules : FeaturesTest {
  StoreRules() {
    ServerPlayer().level = 30;
    Reconnect();
    Look();
  }
  void Look() {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Say(GET_STORE_INFO, Req_GetStoreInfo());
  }
  void Hold(int thing, int count) { goods.Add(ServerPlayer(), thing, count - goods.Count(ServerPlayer(), thing)); }
  // Returns by how much `call` raises this value of the player.
  template <class Call>
  std::int64_t Brings(std::int64_t Player::* what, const Call& call) {
    const std::int64_t before = ServerPlayer().*what;
    call();
    return ServerPlayer().*what - before;
  }
  // Returns the end of the player's timed item, in Unix seconds; `now` if there is none.
  std::int64_t EndOf(const GoodsCfg& timed) {
    const auto owned = timed.type == kTimed
                           ? goods.Timed(ServerPlayer(), msg::Parse<PropExpireCfg>(*timed.param)->propID)
                           : std::vector<msg::Sub<ExpireProp>>();
    return owned.empty() ? now : *owned.front()->expireTime;
  }
  std::int64_t Buys(int item) {
    return Brings(&Player::coins, [&] { EXPECT_TRUE(store.Paid(ServerPlayer().userID, item)); });
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetStoreInfo> shelves{GET_STORE_INFO};
};

TEST_F(StoreRules, FreeCoinsAreWhatTheyShowedEveryFourHours) {
  constexpr std::int64_t kPause = 4 * kHourSeconds;
  const LastSaid<Rsp_CollectStoreFreeCoin> given(COLLECT_STORE_FREE_COIN);
  const auto collect = [this] {
    return Brings(&Player::coins, [this] { Say(COLLECT_STORE_FREE_COIN, Req_CollectStoreFreeCoin()); });
  };
  std::int64_t before = 0;
  for (const int tier : {0, 4}) {
    if (tier > 0) Wish("vip 4 8000\n");
    Look();
    const std::int64_t shown = shelves->storeInfo->storeFreeCoinInfo->coin;
    EXPECT_GT(shown, before) << "a higher tier brings more";
    before = shown;
    EXPECT_EQ(collect(), shown);
    EXPECT_EQ(given->storeFreeCoinInfo->canCollectTime, (now + kPause) * 1000);
    now += kPause - 1;
    EXPECT_EQ(collect(), 0);
    now += 1;
  }
}

TEST_F(StoreRules, PointsBuyAsMuchOfEachAsADayAllows) {
  constexpr int kAtWill = -1;
  const LastSaid<Rsp_exchangePoint> bought(EXCHANGE_STORE);
  for (int day = 0; day < 2; ++day, now += kDaySeconds) {
    Look();
    for (const auto& offer : told->cfg->exchangeCfg) {
      SCOPED_TRACE(*offer->id);
      const int price = offer->point, most = offer->limitNum == kAtWill ? 9 : *offer->limitNum;
      EXPECT_EQ(told->info->userStoreData->ownLimitNum[std::size_t(offer->id - 1)], *offer->limitNum);
      const auto buy = [&](int count, int points) {
        Hold(kPoints, points);
        Say(EXCHANGE_STORE, Req_exchangePoint{.id = *offer->id, .num = count});
        return points - goods.Count(ServerPlayer(), kPoints);
      };
      EXPECT_EQ(buy(1, price - 1), 0);
      EXPECT_EQ(buy(0, price), 0);
      if (offer->limitNum != kAtWill) EXPECT_EQ(buy(most + 1, price * (most + 1)), 0);
      const GoodsCfg& what = *offer->cfg.front();
      const int keys = goods.Count(ServerPlayer(), kKeys);
      const std::int64_t ends = EndOf(what);
      const std::int64_t diamonds = ServerPlayer().diamonds,
                         coins = Brings(&Player::coins, [&] {
                           EXPECT_EQ(buy(1, price), price);
                           if (most > 1) EXPECT_EQ(buy(most - 1, price * most), price * (most - 1));
                         });
      EXPECT_EQ(coins, what.type == kCoins ? what.num * most : 0);
      EXPECT_EQ(ServerPlayer().diamonds - diamonds, what.type == kDiamonds ? what.num * most : 0);
      EXPECT_EQ(goods.Count(ServerPlayer(), kKeys) - keys, what.type == kThing ? most : 0);
      EXPECT_EQ(EndOf(what) - ends, what.type == kTimed ? what.num * most : 0);
      EXPECT_EQ(bought->num, offer->limitNum == kAtWill ? kAtWill : 0);
      EXPECT_EQ(buy(1, price), offer->limitNum == kAtWill ? price : 0) << "no more today";
    }
  }
}

TEST_F(StoreRules, FourKeysOpenTheChest) {
  const LastSaid<Rsp_OpenStoreChest> chest(STORE_OPEN_CHEST);
  for (const auto& [keys, left] : {std::pair{3, 3}, {4, 0}, {5, 1}}) {
    Hold(kKeys, keys);
    const std::int64_t coins = Brings(&Player::coins, [this] { Say(STORE_OPEN_CHEST, Req_OpenStoreChest()); });
    EXPECT_EQ(goods.Count(ServerPlayer(), kKeys), left);
    EXPECT_EQ(coins, keys == left ? 0 : *chest->reward->coin);
    EXPECT_EQ(coins > 0, keys != left);
  }
}

TEST_F(StoreRules, ACouponCountsOnlyWhileThePlayerHasIt) {
  constexpr int kPack = 339;
  Wish("vip 4 8000\n");  // a VIP tier that these purchases don't raise
  const std::int64_t usual = Buys(kPack);
  Wish("coupon 10\ncoupon 20\n");
  const auto choose = [this](int coupon) {
    Say(CHANGE_COUPON_TAKE_EFFECT, Req_ChangeCouponTakeEffect{.subPropID = coupon});
    return Buys(kPack);
  };
  const auto coupons = goods.Timed(ServerPlayer(), GoodsLists::kCoupon);
  ASSERT_EQ(coupons.size(), 2U);
  for (const auto& coupon : coupons)
    EXPECT_EQ(choose(coupon->subPropID), usual * (100 + *coupon->extInt) / 100) << *coupon->extInt;
  EXPECT_EQ(choose(77), usual * 12 / 10) << "the last coupon stays active";
  now += kDaySeconds;
  EXPECT_EQ(Buys(kPack), usual);
}

TEST_F(StoreRules, OnlyTheActivePigCouponAddsCoins) {
  constexpr int kBigPig = 402;
  Wish("pig full\n");
  // The player's first big piggy bank pays 50% more than later ones. `full`: what a later one pays.
  const std::int64_t full = Buys(kBigPig) * 2 / 3;
  Wish("pig coupon 10\npig coupon 20\n");
  for (const auto& coupon : goods.Timed(ServerPlayer(), GoodsLists::kPigCoupon)) {
    Say(CHANGE_SAVE_COUPON_EFFECT, Req_ChangeSaveCouponTakeEffect{.subPropID = *coupon->subPropID});
    Wish("pig full\n");
    EXPECT_EQ(Buys(kBigPig), full * (100 + *coupon->extInt) / 100) << *coupon->extInt;
  }
}

// Besides coins or diamonds, packs contain points, keys, stamps, and time with double experience.
TEST_F(StoreRules, APackContainsAllThatItListsAndADearerOneNoLess) {
  constexpr int kStore = 1;
  // contents of the previous, cheaper pack: the number of each kind of goods
  std::map<int, std::int64_t> cheaper;
  double price = 0;
  for (const auto& pack : shelves->storeInfo->productInfos) {
    if (pack->scene != kStore) continue;
    SCOPED_TRACE(*pack->itemID);
    if (pack->price < price) cheaper.clear();  // the packs of diamonds follow, which begin again with a low price
    price = *pack->price;
    const Player before = ServerPlayer();
    // Reads the factor before the purchase, which may raise the VIP tier and thereby the factor.
    const double times = store.Begin(before.userID, pack->itemID).factor;
    const int points = goods.Count(ServerPlayer(), kPoints), keys = goods.Count(ServerPlayer(), kKeys),
              boxes = goods.Count(ServerPlayer(), kDreamBox);
    EXPECT_TRUE(store.Paid(ServerPlayer().userID, pack->itemID));
    std::map<int, std::int64_t> holds;
    for (const auto& each : pack->props)
      holds[each->type == kThing ? *msg::Parse<Pro_GoodsInfo>(*each->param)->id : *each->type] = *each->num;
    EXPECT_NEAR(double(ServerPlayer().coins - before.coins), double(holds[kCoins]) * times, 1);
    EXPECT_EQ(ServerPlayer().diamonds - before.diamonds, holds[kDiamonds]);
    EXPECT_EQ(goods.Count(ServerPlayer(), kPoints) - points, holds[kPoints]);
    EXPECT_EQ(goods.Count(ServerPlayer(), kKeys) - keys, holds[kKeys]);
    EXPECT_EQ(goods.Count(ServerPlayer(), kDreamBox) - boxes, holds[kDreamBox]);
    for (const auto& [kind, count] : cheaper) EXPECT_GE(holds[kind], count) << kind;
    cheaper = holds;
  }
  EXPECT_EQ(cheaper.size(), 7U);
}

// The small piggy bank saves a tenth of each bet, and the big one a third, until they are full.
TEST_F(StoreRules, APigSavesAPartOfEachBetAndStartsAgainOnceOpened) {
  const LastSaid<Rsp_SaveInfo> pigs(GET_SAVE_INFO);
  constexpr std::int64_t kStake = 300'000;
  const auto saved = [&](int pig) {
    Say(GET_SAVE_INFO, Req_SaveInfo());
    return std::int64_t(pigs->saveProductInfo.at(std::size_t(pig))->addCoin);
  };
  const auto isFull = [&](int pig) { return pigs->saveProductInfo.at(std::size_t(pig))->isReachMax == 1; };
  const std::int64_t least[] = {saved(0), saved(1)};
  EXPECT_LT(least[0], least[1]);
  ServerPlayer().coins = 1'000'000'000'000;
  for (int i = 0; i < 3; ++i) players->Stake(*gateway.Clients().back(), kStake);
  EXPECT_EQ(saved(0) - least[0], 3 * kStake / 10);
  EXPECT_EQ(saved(1) - least[1], 3 * kStake / 3);
  EXPECT_FALSE(isFull(0) || isFull(1));
  for (const int pig : {0, 1}) {
    players->Stake(*gateway.Clients().back(), 100'000'000'000);
    const std::int64_t most[] = {saved(0), saved(1)};
    EXPECT_EQ(most[pig], 2 * least[pig]);
    EXPECT_TRUE(isFull(0) && isFull(1));
    EXPECT_EQ(Buys(pigs->saveProductInfo[std::size_t(pig)]->productInfo->itemID), most[pig] * 3 / 2)
        << "50% more for the first pig of each size";
    EXPECT_EQ(saved(pig), least[pig]);
    EXPECT_EQ(saved(1 - pig), most[1 - pig]) << "the other one stays";
    EXPECT_NE(isFull(0), isFull(1));
  }
}

}  // namespace
