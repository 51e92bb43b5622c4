// Buys the holiday's pass. Each test case interrupts the purchase in another way.

#include "purchase_fixture.h"

namespace {

const ProductCase kGold{.name = "Gold",
                        .events = "holiday 1\n",
                        .item = 2321,
                        .button = "Halloween",
                        .way = {"UIHalloweenMain/Tile1", "UIHalloweenPassInfo/BuyBtn_gold"},
                        .price = "UIHalloweenPassBuy/BuyBtn_gold",
                        .isOnce = true};
const ProductCase kDiamondFromItsGifts{
    .name = "DiamondFromItsGifts",
    .events = "holiday 1\nholiday points 130\n",
    .item = 2322,
    .button = "Halloween",
    .way = {"UIHalloweenMain/Tile1", "UIHalloweenPassInfo/CollectBtn", "UIPassCollect/unlockButton"},
    .price = "UIHalloweenPassBuy/BuyBtn_diamond",
    .isOnce = true};
const ProductCase kDiamondFromItsList{
    .name = "DiamondFromItsList",
    .events = "holiday 1\nholiday points 130\n",
    .item = 2322,
    .button = "Halloween",
    .way = {"UIHalloweenMain/Tile1", "UIHalloweenPassInfo/BuyBtn_diamond", "UIHalloweenPassBuy/btn_diamond"},
    .price = "GoodsInfoPopNormal/buy",
    .isOnce = true};

struct HolidayPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, HolidayPurchases,
                         testing::ValuesIn(PurchaseFixture::Cases({kGold, kDiamondFromItsGifts, kDiamondFromItsList})),
                         PurchaseFixture::Name);
TEST_P(HolidayPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
