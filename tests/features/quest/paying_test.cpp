// Buys the journey's passes and packs. In each case, something else interrupts the purchase between the press on the
// price and the award.

#include "api/game_app.h"
#include "api/goods.h"
#include "api/panels/features.h"
#include "engine/folders.h"
#include "gateway/player.h"
#include "purchase_fixture.h"
#include "ui/panels/layer_manager.h"

namespace {

const std::vector<ProductCase> kSold = {
    {.name = "GoldPass",
     .events = "journey\n",
     .item = 711,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_gold",
     .isOnce = true},
    {.name = "DiamondPass",
     .events = "journey\n",
     .item = 712,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_diamond",
     .isOnce = true},
    {.name = "GoldPassForLess",
     .events = "journey\npass tickets 2\n",
     .item = 714,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_gold",
     .isOnce = true},
    {.name = "Pack",
     .events = "journey\n",
     .item = 733,
     .way = {"Quest/BtnItem", "UIQuestIsland/Sale"},
     .price = "UIQuestShop/Pack0/Buy"},
};

// The gold pass and one pack are tested with all interruptions, the other products only with a second press on the
// price.
bool IsTested(const PayingCase& each) {
  return each.sold.name == "GoldPass" || each.sold.name == "Pack" || each.between.name.starts_with("Second");
}

struct JourneyPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, JourneyPurchases, testing::ValuesIn(PurchaseFixture::Cases(kSold, IsTested)),
                         PurchaseFixture::Name);
TEST_P(JourneyPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

// With five tickets, the pass is free. Here the fifth ticket arrives while the player is paying the reduced price.
struct PassTickets : GameFixture {};
TEST_F(PassTickets, OpenThePassForFreeAndALatePaymentBringsCoins) {
  constexpr std::int32_t kTicket = 30'012;
  Player::newcomer.level = 20;
  LogIn("vip 4 8000\njourney\npass tickets 4\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  const auto open = [this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIQuestPassBuy);
    game.Until("UIQuestPassBuy");
    game.Wait(1);
  };
  open();
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 12\n");
  game.Tap("BuyBtn_gold");
  TriggerEvents("pass tickets 1\n");
  game.Wait(2);
  open();
  game.Expect("goldPrice", "FREE");
  game.Tap("BuyBtn_gold");
  game.Gone("UIQuestPassBuy");
  game.Wait(1);
  EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(kTicket), 0);
  const std::int64_t coins = Coins();
  CollectAward();
  EXPECT_GT(Coins(), coins);
}

}  // namespace
