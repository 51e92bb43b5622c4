// Buys what is sold during timed promotions. Each test case interrupts the purchase in another way.

#include "api/pop_scene.h"
#include "purchase_fixture.h"
#include "ui/popup/pop_ups.h"

namespace {

void OpenStore(GameFixture& test) {
  test.game.Tap("BtnBuy");
  test.game.Until("UILobbyShop");
}
const ProductCase kOffer{.name = "Offer",
                         .events = "activity 1\noffers 3\n",
                         .item = 703,
                         .open =
                             [](GameFixture& test) {
                               test.game.Tap("UILobbySubNotice3001/BtnEntry");
                               test.game.Until("UIInfiShop");
                             },
                         .price = "Offer0/Btn"};
const ProductCase kWinAgain{.name = "WinAgain",
                            .events = "activity 20\nstash 5000000\n",
                            .item = 340,
                            .open =
                                [](GameFixture& test) {
                                  constexpr int kRepeatWinPopUp = 53;
                                  FindPopUp(kRepeatWinPopUp)->show(PopScene::SpinFinish);
                                  test.game.Until("UIRepeatWin");
                                },
                            .price = "UIRepeatWin/btn_buy"};
const ProductCase kBothJackpots{.name = "BothJackpots",
                                .events = "activity 3\nactivity 20\nactivity 5\n",
                                .item = 344,
                                .open = OpenStore,
                                .price = "ShopItem/buy"};

struct PromotionPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, PromotionPurchases,
                         testing::ValuesIn(PurchaseFixture::Cases({kOffer, kWinAgain, kBothJackpots})),
                         PurchaseFixture::Name);
TEST_P(PromotionPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
