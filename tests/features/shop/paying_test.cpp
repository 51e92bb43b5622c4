// Whatever comes between a press on a price and its award.

#include "paying.h"

namespace {

const Sold kPack{.name = "Pack",
                 .item = 344,
                 .open =
                     [](WholeGame& he) {
                       he.game.Tap("BtnBuy");
                       he.game.Until("UILobbyShop");
                     },
                 .price = "ShopItem/buy"};

struct InTheStore : Paying {};
INSTANTIATE_TEST_SUITE_P(, InTheStore, testing::ValuesIn(Paying::Cases({kPack})), Paying::Name);
TEST_P(InTheStore, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
