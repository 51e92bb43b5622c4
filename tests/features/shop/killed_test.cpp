// The program is killed shortly before or after a payment. After the restart, the purchase must be shown once.

#include "crash_fixture.h"

#include "api/goods_ids.h"
#include "api/notify.h"
#include "features/missions/panel_ids.h"
#include "gateway/player.h"
#include "store_fixture.h"
#include "ui/panels/layer_manager.h"

namespace {

enum Moment { AsThePhoneAsks, AsItIsPaid, ASecondLater, AsItIsCollected, OnceItIsCollected };
constexpr const char* kMoments[] = {"AsThePhoneAsks", "AsItIsPaid", "ASecondLater", "AsItIsCollected",
                                    "OnceItIsCollected"};

struct Sale {
  const char *name, *events;
  void (*open)(Buyer& test);
  const char* price;
  std::int64_t cents;
};
constexpr std::int64_t kPack = 9999;
const Sale kSales[] = {
    {"Pack", "", [](Buyer& test) { test.OpenStore(); }, "ShopItem/buy", kPack},
    {"PackWithCapsules", "capsule 12 15 20\n", [](Buyer& test) { test.OpenStore(); }, "ShopItem/buy", kPack},
    {"Pass", "", [](Buyer&) { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIPassBuyPlus); }, "normalBuy", 499},
    {"Pig", "pig full\n",
     [](Buyer& test) {
       test.OpenStore();
       test.game.Tap("Label1");
     },
     "BigPig/BuyBtn", 999},
    {"Offer", "activity 1\noffers 3\n",
     [](Buyer& test) {
       test.game.Tap("UILobbySubNotice3001/BtnEntry");
       test.game.Until("UIInfiShop");
     },
     "Offer0/Btn", 199}};

struct KilledWhilePaying : CrashFixture, Buyer, testing::WithParamInterface<std::tuple<Sale, Moment>> {
  void PayAndDie(const Sale& sale, Moment moment) {
    Player::newcomer.level = 20;
    LogIn(std::string("vip 7 0\n") + sale.events);
    sale.open(*this);
    game.Until(sale.price);
    game.Wait(1);
    NextPayments(moment == AsThePhoneAsks ? "paid 1\n" : "paid 0\n");
    const std::int64_t before = ServerValue("paid");
    game.Tap(sale.price);
    if (moment != AsThePhoneAsks) game.Until([&] { return ServerValue("paid") > before; });
    if (moment == ASecondLater) game.Wait(1);
    if (moment >= AsItIsCollected) {
      DeclineCapsules();
      game.Until("UIAward");
      game.Wait(1);
      moment == AsItIsCollected ? game.Tap("UIAward/BtnCollect") : Collect();
    }
    Die();
  }
  void DeclineCapsules() {
    game.Wait(1);
    if (!game.Sees("UIShopGashapon")) return;
    game.Tap("UIShopGashapon/btn_close");
    game.Tap("UIGashaponCheck/btn_close");
    game.Wait(1);
  }
  // Collects each award that opens, and returns the coins of each award.
  std::vector<std::int64_t> SeeAll() {
    constexpr int kIdleFrames = 8;
    std::vector<std::int64_t> all;
    for (int idle = 0; idle < kIdleFrames; ++idle) {
      DeclineCapsules();
      if (!game.Sees("UIAward")) continue;
      all.push_back(0);
      for (const UIAwardItemData& thing :
           LayerManager::FindPanel("UIAward")->Info()->UIData.As<UIAwardData>()->allAwardMsg)
        if (thing.type == int(Define::C_Common::GoodsInfoType::Gold)) all.back() += thing.num;
      Collect();
    }
    LayerManager::CloseAllPanel(UILevel::System);
    game.Wait(1);
    return all;
  }
};

TEST_P(KilledWhilePaying, GetsEverythingAndSeesItOnce) {
  const auto& [sale, moment] = GetParam();
  if (isFirst) PayAndDie(sale, moment);
  ASSERT_TRUE(wasKilled);
  const std::int64_t before = Player::newcomer.paid;
  game.Tap("BtnLater");
  const std::vector<std::int64_t> told = SeeAll(), nothing;
  EXPECT_EQ(ServerValue("paid") - before, moment == AsThePhoneAsks ? 0 : sale.cents);
  EXPECT_EQ(told, moment == AsItIsPaid || moment == ASecondLater ? std::vector{ServerValue() - kBefore} : nothing);
  EXPECT_EQ(Coins(), ServerValue());
  LogOut();
  game.Tap("BtnLater");
  EXPECT_EQ(SeeAll(), nothing) << "shown twice";
  const std::int64_t paid = ServerValue("paid");
  OpenStore();
  game.Tap("ShopItem/buy");
  EXPECT_EQ(SeeAll().size(), 1U);
  EXPECT_EQ(ServerValue("paid") - paid, kPack);
}
INSTANTIATE_TEST_SUITE_P(, KilledWhilePaying,
                         testing::Combine(testing::ValuesIn(kSales),
                                          testing::Values(AsThePhoneAsks, AsItIsPaid, ASecondLater, AsItIsCollected,
                                                          OnceItIsCollected)),
                         [](const auto& info) {
                           return std::string(std::get<0>(info.param).name) + "_" + kMoments[std::get<1>(info.param)];
                         });

}  // namespace
