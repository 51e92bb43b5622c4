// Tests what players get for products that cost money.

#include "features_fixture.h"

#include "engine/folders.h"
#include "gateway/features/shop/shop_products.h"
#include "gateway/play/slot_machine.h"
#include "gateway/turns.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

struct Packs : FeaturesTest {
  void LogInAt(std::int64_t level) {
    ServerPlayer().level = level;
    Reconnect();
    Say(GET_STORE_INFO, Req_GetStoreInfo());
  }
  std::int64_t Shown(std::int32_t item) const {
    for (const auto& product : shelves->storeInfo->productInfos)
      if (product->itemID == item) return RewardOf(*product).coin;
    return 0;
  }

  const LastSaid<Rsp_GetStoreInfo> shelves{GET_STORE_INFO};
};

TEST_F(Packs, PayMoreAtHigherLevelsAndNoLessAfterLosingCoins) {
  std::int64_t before = 0;
  for (const std::int64_t level : {1, 12, 30, 80, 150}) {
    LogInAt(level);
    const std::int64_t shown = Shown(342);
    EXPECT_GT(shown, before) << level;
    before = shown;
    ServerPlayer().coins = 0;
    LogInAt(level);
    EXPECT_EQ(Shown(342), shown) << level;
  }
}

TEST_F(Packs, PayForEnoughSpinsAtTheHighestBetOfEachLevel) {
  const auto spins = [this](std::int64_t level) {
    LogInAt(level);
    return Shown(342) / BetsAt(level).back();
  };
  const std::int64_t before = spins(30);
  for (const std::int64_t level : {35, 75, 150}) EXPECT_GT(spins(level), before * 2 / 3) << level;
}

TEST_F(Packs, PayMorePerDollarTheMoreTheyCost) {
  LogInAt(30);
  double before = 0;
  for (const StorePack& pack : kStorePacks) {
    if (pack.showType >= 200) break;
    const double forADollar = double(Shown(pack.itemID)) / pack.price;
    EXPECT_GT(forADollar, before) << pack.price;
    before = forADollar;
  }
}

// The three products are a pack of the store, an offer, and the growth fund.
TEST_F(Packs, PayWhatTheyShowedEvenIfTheLevelRisesDuringThePayment) {
  for (const std::int32_t item : {342, 1201, 2301}) {
    LogInAt(12);
    const std::int64_t shown = Shown(item);
    const Order order = store.Begin(ServerPlayer().userID, item);
    LogInAt(80);
    EXPECT_GT(Shown(item), shown);
    const std::int64_t before = ServerPlayer().coins;
    EXPECT_TRUE(store.Paid(order));
    EXPECT_EQ(ServerPlayer().coins, before + shown) << item;
  }
}

// Two orders of the same product start before either is paid. The second one must still bring coins of the same worth.
TEST_F(Packs, PermanentProductsAreSoldOnceAndNeverPaidForNothing) {
  constexpr std::int32_t kPack = 339;
  // Each product, and the ID under which it is sold at another price. The IDs are equal if there is only one price.
  constexpr std::pair<std::int32_t, std::int32_t> kOnce[] = {{711, 715},   {712, 712},   {901, 901},
                                                             {1002, 1002}, {2201, 2205}, {2301, 2301},
                                                             {2321, 2321}, {2322, 2322}, {2402, 2401}};
  LogInAt(30);
  Wish("holiday 1");
  for (const auto& [item, same] : kOnce) {
    SCOPED_TRACE(item);
    const Order second = store.Begin(ServerPlayer().userID, item);
    ASSERT_TRUE(store.Paid(ServerPlayer().userID, item));
    const std::int64_t cents = ServerPlayer().paid, coins = ServerPlayer().coins;
    for (const std::int32_t again : {item, same}) EXPECT_FALSE(store.Paid(ServerPlayer().userID, again)) << again;
    EXPECT_EQ(ServerPlayer().paid, cents);
    EXPECT_TRUE(store.Paid(second));
    EXPECT_GE(double(ServerPlayer().coins - coins), double(Shown(kPack)) * (*second.product->price / 1.99) * 0.99);
  }
}

TEST_F(Packs, CapsulesMultiplyThePurchaseThatTheyWereOrderedFor) {
  constexpr std::int32_t kPack = 339, kGreatPack = 344, kItsCapsules = 2001;
  LogInAt(30);
  Wish("capsule 10 20");
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kPack));
  const Order order = store.Begin(ServerPlayer().userID, kItsCapsules);
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kGreatPack));
  const std::int64_t before = ServerPlayer().coins;
  EXPECT_TRUE(store.Paid(order));
  EXPECT_EQ(ServerPlayer().coins - before, 2 * Shown(kPack));
}

// The game may send two logins over the same connection. The server must send the unseen pack only once.
TEST_F(Packs, ThatAreUnseenAreSentOncePerConnection) {
  int told = 0;
  Object listener;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(
      listener, [&told](std::int32_t command, std::string_view) { told += command == NOTIFY_PAY_RESULT; });
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, 339));
  Reconnect();
  told = 0;
  for (int login = 0; login < 2; ++login) {
    Module<GFW_Login>().SetHasLogin(false);
    Login();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
  }
  RunFor(10);
  EXPECT_EQ(told, 1);
}

TEST_F(Packs, BoughtKeysOpenAChestThatPaysMoreThanAPack) {
  constexpr std::int32_t kSilverKeys = 611, kPack = 339, kDays = 7;  // kSilverKeys, kPack: two products for $1.99
  LogInAt(12);
  ReplaceFile(folder / "events.txt", "treasure day 6\n");
  RunFor(1.5);
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kSilverKeys));
  const std::int64_t before = ServerPlayer().coins;
  for (std::int32_t day = 0; day < kDays; ++day)
    Module<GFW_GamePrivate>().SendGamePrivate(OPEN_COR_TREASURE_CHEST,
                                              Req_OpenCorTreasureChest{.keyType = 0, .index = day});
  RunFor(0.1);
  EXPECT_GT(ServerPlayer().coins, before + Shown(kPack));
}

}  // namespace
