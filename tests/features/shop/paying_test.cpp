// Whatever comes between a press on a price and its award.

#include "paying.h"

namespace {

void OpenStore(WholeGame& he) {
  he.game.Tap("BtnBuy");
  he.game.Until("UILobbyShop");
}
void OpenPigs(WholeGame& he) {
  OpenStore(he);
  he.game.Tap("Label1");
}

const Sold kSold[] = {
    {.name = "Pack", .item = 344, .open = OpenStore, .price = "ShopItem/buy"},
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
           he.game.Tap("btn_diamon");
           he.game.Until("UILobbyShop");
         },
     .price = "ShopItem/buy"},
    {.name = "SmallPig", .item = 401, .open = OpenPigs, .price = "SmallPig/BuyBtn"},
    {.name = "BigPig", .item = 402, .open = OpenPigs, .price = "BigPig/BuyBtn"},
};

struct InTheStore : Paying {};
INSTANTIATE_TEST_SUITE_P(, InTheStore, testing::ValuesIn(Paying::Cases({std::begin(kSold), std::end(kSold)})),
                         Paying::Name);
TEST_P(InTheStore, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
