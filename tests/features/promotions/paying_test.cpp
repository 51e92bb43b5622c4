// Buys what is sold during timed promotions, with any interruption between the press on the price and the award.

#include "paying.h"
#include "api/pop_scene.h"
#include "ui/popup/pop_ups.h"

namespace {

void OpenStore(WholeGame& test) {
  test.game.Tap("BtnBuy");
  test.game.Until("UILobbyShop");
}
const Sold kOffer{.name = "Offer",
                  .events = "activity 1\noffers 3\n",
                  .item = 703,
                  .open =
                      [](WholeGame& test) {
                        test.game.Tap("UILobbySubNotice3001/BtnEntry");
                        test.game.Until("UIInfiShop");
                      },
                  .price = "Offer0/Btn"};
const Sold kWinAgain{.name = "WinAgain",
                     .events = "activity 20\nstash 5000000\n",
                     .item = 340,
                     .open =
                         [](WholeGame& test) {
                           constexpr int kAgain = 53;
                           FindPopUp(kAgain)->show(PopScene::SpinFinish);
                           test.game.Until("UIRepeatWin");
                         },
                     .price = "UIRepeatWin/btn_buy"};
const Sold kBothJackpots{.name = "BothJackpots",
                         .events = "activity 3\nactivity 20\nactivity 5\n",
                         .item = 344,
                         .open = OpenStore,
                         .price = "ShopItem/buy"};

struct PromotionPurchases : Paying {};
INSTANTIATE_TEST_SUITE_P(, PromotionPurchases, testing::ValuesIn(Paying::Cases({kOffer, kWinAgain, kBothJackpots})),
                         Paying::Name);
TEST_P(PromotionPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
