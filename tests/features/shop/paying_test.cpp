// Whatever comes between a press on a price and its award.

#include "paying.h"
#include "api/panels/sales.h"
#include "api/shop.h"
#include "engine/folders.h"
#include "troubled_link.h"
#include "ui/panels/layer_manager.h"

namespace {

void OpenStore(WholeGame& he) {
  he.game.Tap("BtnBuy");
  he.game.Until("UILobbyShop");
}
void OpenPigs(WholeGame& he) {
  OpenStore(he);
  he.game.Tap("Label1");
}
void OpenPigsByThemselves(WholeGame& he) {
  he.TapLobbyButton("PiggyBank");
  he.game.Until("BigPig/BuyBtn");
  he.game.Wait(0.5);
}

const Sold kSold[] = {
    // It lifts his VIP tier, and brings a key of the treasure week.
    {.name = "Pack", .events = "vip 0 0\ntreasure day 2\n", .item = 344, .open = OpenStore, .price = "ShopItem/buy"},
    {.name = "ItsGoods",
     .item = 344,
     .open =
         [](WholeGame& he) {
           OpenStore(he);
           he.game.Tap("ShopItem/info");
           he.game.Until("GoodsInfoPop");
           he.game.Wait(0.5);
         },
     .price = "GoodsInfoPop/buy"},
    {.name = "Diamonds",
     .item = 356,
     .open =
         [](WholeGame& he) {
           LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.isShowDiamond = true});
           he.game.Until("UILobbyShop");
         },
     .price = "ShopItem/buy"},
    {.name = "SmallPig", .item = 401, .open = OpenPigs, .price = "SmallPig/BuyBtn"},
    {.name = "BigPig", .item = 402, .open = OpenPigsByThemselves, .price = "BigPig/BuyBtn"},
};

struct InTheStore : Paying {
  std::map<std::string, int> seen;  // pages that have come by themselves
  bool PressOn(const std::string& page) override {
    ++seen[page];
    return false;
  }
};
INSTANTIATE_TEST_SUITE_P(, InTheStore, testing::ValuesIn(Paying::Cases({std::begin(kSold), std::end(kSold)})),
                         Paying::Name);
TEST_P(InTheStore, HeIsChargedOnceAndToldOnce) {
  Pay();
  if (GetParam().sold.name != "Pack") return;
  EXPECT_EQ(seen["UIVipLvUp"], 1);
  // Who comes back after another player finds the key in its chest.
  if (GetParam().between.name != "AnotherPlayer") EXPECT_EQ(seen["UITreasureFirstGet"], 1);
}

// --- Capsules, which multiply a pack that he has just bought, for the same price ---

struct Capsules : Paying {
  static void SayNo(Paying& he) {
    he.game.Tap("UIShopGashapon/btn_close");
    he.game.Until("UIGashaponCheck");
    he.game.Wait(0.5);
    he.game.Tap("UIGashaponCheck/btn_close");
  }
  int looks = 0;
  bool PressOn(const std::string& page) override {
    constexpr int kPatience = 60;
    if (page != "UIShopGashapon") return page == "UIGashaponEnd";
    if (!game.Sees("UIShopGashapon/btn_close"))
      PressAgain();  // now it draws
    else if (++looks > kPatience)
      SayNo(*this);
    return true;
  }
};

std::vector<PayingCase> CapsuleCases() {
  const Sold capsules{.name = "Capsules", .price = "UIShopGashapon/btn_buy"};
  std::vector<PayingCase> all;
  for (const PayingCase& each : Paying::Cases({capsules}))  // but for those that open the offer anew
    if (const Between& one = each.between; one.trouble >= 0 || one.name == "Nothing" || one.name.starts_with("Logout"))
      all.push_back(each);
  all.push_back({capsules, {"LateNo", "paid 3\n", Capsules::SayNo}});
  all.push_back({capsules, {"LateNoAndMachine", "paid 8\n", [](Paying& he) {
                              Capsules::SayNo(he);
                              he.SeeAll();
                              he.GoIntoAMachine();
                            }}});
  return all;
}

INSTANTIATE_TEST_SUITE_P(, Capsules, testing::ValuesIn(CapsuleCases()), Paying::Name);
TEST_P(Capsules, AreChargedOnceAndToldOnceWithTheirPack) {
  const Between& between = GetParam().between;
  TroubleTheLink();
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  CloseAll();
  const std::int64_t coins = AtGateway(), cents = AtGateway("paid");
  OpenStore(*this);
  game.Tap("ShopItem/buy");
  game.Until(GetParam().sold.price);
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", between.phone);
  if (between.trouble >= 0) plan = {.trouble = Trouble(between.trouble), .frame = between.frame};
  game.Tap(GetParam().sold.price);
  if (between.meanwhile) between.meanwhile(*this);
  SeeAll(between.quiet);
  EXPECT_EQ(AtGateway("paid") - cents, 2 * 9999);
  EXPECT_EQ(toldCoins_, AtGateway() - coins);
  EXPECT_EQ(Coins(), AtGateway());
}

}  // namespace
