// Buys the mission pass and the growth fund on each page that sells them. Each test case interrupts the purchase in
// another way.

#include "api/game_app.h"
#include "api/payments.h"
#include "api/shop.h"
#include "engine/folders.h"
#include "features/missions/panel_ids.h"
#include "purchase_fixture.h"
#include "ui/panels/layer_manager.h"

namespace {

constexpr int kPass = 2201, kWithLevels = 2204, kFund = 2301, kQuest = 711, kHoliday = 2321;
const std::vector<ProductCase> kSold = {
    {.name = "Pass",
     .item = kPass,
     .way = {"Mission/BtnItem", "LabelPass", "UIPass/unlockButton"},
     .price = "normalBuy",
     .isOnce = true},
    {.name = "PassWithLevels",
     .item = kWithLevels,
     .way = {"Mission/BtnItem", "LabelPass", "UIPass/unlockButton"},
     .price = "addBuy",
     .isOnce = true},
    {.name = "PassBesideLevels",
     .item = kPass,
     .way = {"Mission/BtnItem", "LabelPass", "buyLevelButton", "UIPassBuyLevel/unlockButton"},
     .price = "normalBuy",
     .isOnce = true},
    {.name = "PassBesideGifts",
     .events = "missions stars 52\n",
     .item = kPass,
     .way = {"Mission/BtnItem", "LabelPass", "UIPass/collectButton", "UIPassCollect/unlockButton"},
     .price = "normalBuy",
     .isOnce = true},
    {.name = "PassOnANewLevel",
     .item = kPass,
     .open =
         [](GameFixture& test) {
           test.game.Tap("Mission/BtnItem");
           test.game.Until("UIMissionFramework");
           GameFixture::TriggerEvents("missions stars 80\n");
         },
     .way = {"UIPassLevelUp/unlockButton"},
     .price = "normalBuy",
     .isOnce = true},
    {.name = "PassByItsGoods",
     .item = kPass,
     .way = {"Mission/BtnItem", "LabelPass", "UIPass/unlockButton", "topInfo"},
     .price = "GoodsInfoPopNormal/buy",
     .isOnce = true},
    {.name = "Fund",
     .item = kFund,
     .way = {"SliderBar/BtnItem", "GrowthFund/BtnItem", "UIGrowthFundPassCollect/CloseBtn"},
     .price = "UIGrowthFundMain/BuyBtn",
     .isOnce = true,
     .level = 22},
    {.name = "FundBesideGifts",
     .item = kFund,
     .way = {"SliderBar/BtnItem", "GrowthFund/BtnItem"},
     .price = "UIGrowthFundPassCollect/unlockButton",
     .isOnce = true,
     .level = 22},
};

// `Pass` and `Fund` are tested with all interruptions, the other pages only with a second press on the price.
bool IsTested(const PayingCase& each) {
  return each.sold.name == "Pass" || each.sold.name == "Fund" || each.between.name.starts_with("Second");
}

struct MissionPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, MissionPurchases, testing::ValuesIn(PurchaseFixture::Cases(kSold, IsTested)),
                         PurchaseFixture::Name);
TEST_P(MissionPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

// The payment arrives late, when the growth fund's page is open. The confirmation must open in front of this page.
struct Thanks : GameFixture, testing::WithParamInterface<std::pair<int, const char*>> {};
INSTANTIATE_TEST_SUITE_P(, Thanks,
                         testing::Values(std::pair(kPass, "UIPassBuyPlusCollect"),
                                         std::pair(kFund, "UIGrowthFundPassBuyCollect"),
                                         std::pair(kQuest, "UIQuestPassBuyCollect"),
                                         std::pair(kHoliday, "UIHalloweenPassBuyCollect")),
                         [](const auto& info) { return info.param.second; });
TEST_P(Thanks, AreShownAboveTheOpenPage) {
  const auto& [item, thanks] = GetParam();
  LogIn("vip 4 8000\nholiday 1\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 4\n");
  const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
  GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(shop->GetShopInfo(item), "", 0);
  game.Wait(1);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIGrowthFundMain);
  CollectAward();
  game.Until(thanks);
  game.Wait(1);
  EXPECT_TRUE(CanBePressed(game.Find(std::string(thanks) + "/check")));
}

}  // namespace
