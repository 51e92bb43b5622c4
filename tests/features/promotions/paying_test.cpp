// What he pays for while timed activities run, whatever comes between.

#include "paying.h"
#include "api/pop_scene.h"
#include "ui/popup/pop_ups.h"

namespace {

void OpenStore(WholeGame& he) {
  he.game.Tap("BtnBuy");
  he.game.Until("UILobbyShop");
}
const Sold kOffer{.name = "Offer",
                  .events = "activity 1\noffers 3\n",
                  .item = 703,
                  .open =
                      [](WholeGame& he) {
                        he.game.Tap("UILobbySubNotice3001/BtnEntry");
                        he.game.Until("UIInfiShop");
                      },
                  .price = "Offer0/Btn"};
const Sold kWinAgain{.name = "WinAgain",
                     .events = "activity 20\nstash 5000000\n",
                     .item = 340,
                     .open =
                         [](WholeGame& he) {
                           constexpr int kAgain = 53;
                           FindPopUp(kAgain)->show(PopScene::SpinFinish);
                           he.game.Until("UIRepeatWin");
                         },
                     .price = "UIRepeatWin/btn_buy"};
const Sold kBothJackpots{.name = "BothJackpots",
                         .events = "activity 3\nactivity 20\nactivity 5\n",
                         .item = 344,
                         .open = OpenStore,
                         .price = "ShopItem/buy"};

struct OnDaysWithActivities : Paying {};
INSTANTIATE_TEST_SUITE_P(, OnDaysWithActivities, testing::ValuesIn(Paying::Cases({kOffer, kWinAgain, kBothJackpots})),
                         Paying::Name);
TEST_P(OnDaysWithActivities, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
