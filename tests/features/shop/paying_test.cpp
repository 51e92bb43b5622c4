// Buys products in the store. Each test case interrupts the purchase in another way, between the press on the price and
// the award.

#include "api/panels/sales.h"
#include "api/shop.h"
#include "engine/folders.h"
#include "network_faults.h"
#include "purchase_fixture.h"
#include "ui/panels/layer_manager.h"

namespace {

void OpenStore(GameFixture& test) {
  test.game.Tap("BtnBuy");
  test.game.Until("UILobbyShop");
}
void OpenPigs(GameFixture& test) {
  OpenStore(test);
  test.game.Tap("Label1");
}
void OpenPigsByThemselves(GameFixture& test) {
  test.TapLobbyButton("PiggyBank");
  test.game.Until("BigPig/BuyBtn");
  test.game.Wait(0.5);
}

const ProductCase kSold[] = {
    // The pack is expensive enough to raise the VIP tier. During the treasure week, it also brings a key.
    {.name = "Pack", .events = "vip 0 0\ntreasure day 2\n", .item = 344, .open = OpenStore, .price = "ShopItem/buy"},
    {.name = "ItsGoods",
     .item = 344,
     .open =
         [](GameFixture& test) {
           OpenStore(test);
           test.game.Tap("ShopItem/info");
           test.game.Until("GoodsInfoPop");
           test.game.Wait(0.5);
         },
     .price = "GoodsInfoPop/buy"},
    {.name = "Diamonds",
     .item = 356,
     .open =
         [](GameFixture& test) {
           LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.isShowDiamond = true});
           test.game.Until("UILobbyShop");
         },
     .price = "ShopItem/buy"},
    {.name = "SmallPig", .item = 401, .open = OpenPigs, .price = "SmallPig/BuyBtn"},
    {.name = "BigPig", .item = 402, .open = OpenPigsByThemselves, .price = "BigPig/BuyBtn"},
};

struct InTheStore : PurchaseFixture {
  std::map<std::string, int> seen;  // how often each page has opened by itself
  bool PressOn(const std::string& page) override {
    ++seen[page];
    return false;
  }
};
INSTANTIATE_TEST_SUITE_P(, InTheStore, testing::ValuesIn(PurchaseFixture::Cases({std::begin(kSold), std::end(kSold)})),
                         PurchaseFixture::Name);
TEST_P(InTheStore, AreChargedOnceAndAwardedOnce) {
  Pay();
  if (GetParam().sold.name != "Pack") return;
  EXPECT_EQ(seen["UIVipLvUp"], 1);
  // The purchase brings the player's first treasure key. A page must show this key, but not to another player.
  if (GetParam().between.name != "AnotherPlayer") EXPECT_EQ(seen["UITreasureFirstGet"], 1);
}

// --- Capsules, which multiply the coins of a pack that was just bought ---

struct Capsules : PurchaseFixture {
  static void SayNo(PurchaseFixture& test) {
    test.game.Tap("UIShopGashapon/btn_close");
    test.game.Until("UIGashaponCheck");
    test.game.Wait(0.5);
    test.game.Tap("UIGashaponCheck/btn_close");
  }
  int looks = 0;
  bool PressOn(const std::string& page) override {
    constexpr int kMaxLooks = 60;
    if (page != "UIShopGashapon") return page == "UIGashaponEnd";
    if (!game.Sees("UIShopGashapon/btn_close"))
      // Once the capsules are paid, the capsule machine has no close button. A press on the price's button opens the
      // capsules.
      PressAgain();
    else if (++looks > kMaxLooks)
      SayNo(*this);
    return true;
  }
};

std::vector<PayingCase> CapsuleCases() {
  const ProductCase capsules{.name = "Capsules", .price = "UIShopGashapon/btn_buy"};
  std::vector<PayingCase> all;
  // Only tests network faults and logouts. After the other interruptions, the game offers the capsules a second time,
  // which this test doesn't expect.
  for (const PayingCase& each : PurchaseFixture::Cases({capsules}))
    if (const Interruption& one = each.between;
        one.trouble >= 0 || one.name == "Nothing" || one.name.starts_with("Logout"))
      all.push_back(each);
  all.push_back({capsules, {"LateNo", "paid 3\n", Capsules::SayNo}});
  all.push_back({capsules, {"LateNoAndMachine", "paid 8\n", [](PurchaseFixture& test) {
                              Capsules::SayNo(test);
                              test.SeeAll();
                              test.GoIntoAMachine();
                            }}});
  return all;
}

INSTANTIATE_TEST_SUITE_P(, Capsules, testing::ValuesIn(CapsuleCases()), PurchaseFixture::Name);
TEST_P(Capsules, AreChargedOnceAndAwardedOnceWithTheirPack) {
  const Interruption& between = GetParam().between;
  InjectNetworkFaults();
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  CloseAll();
  const std::int64_t coins = ServerValue(), cents = ServerValue("paid");
  OpenStore(*this);
  game.Tap("ShopItem/buy");
  game.Until(GetParam().sold.price);
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", between.phone);
  if (between.trouble >= 0) plan = {.trouble = NetworkFault(between.trouble), .frame = between.frame};
  game.Tap(GetParam().sold.price);
  if (between.meanwhile) between.meanwhile(*this);
  SeeAll(between.quiet);
  EXPECT_EQ(ServerValue("paid") - cents, 2 * 9999);
  EXPECT_EQ(toldCoins_, ServerValue() - coins);
  EXPECT_EQ(Coins(), ServerValue());
}

}  // namespace
