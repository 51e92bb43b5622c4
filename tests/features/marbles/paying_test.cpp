// Buys packs of marbles. Each test case interrupts the purchase in another way.

#include "api/player_flags.h"
#include "gateway/player.h"
#include "purchase_fixture.h"

namespace {

const ProductCase kPack{.name = "Pack",
                        .events = "holiday 1\nmarbles 5\n",
                        .item = 2312,
                        .button = "Halloween",
                        .way = {"UIHalloweenMain/Tile6", "UIHalloweenMarble/btn_pack"},
                        .price = "UIHalloweenGift/Pack1/Buy"};
const ProductCase kPackFromItsList{
    .name = "PackFromItsList",
    .events = "holiday 1\nmarbles 5\n",
    .item = 2311,
    .button = "Halloween",
    .way = {"UIHalloweenMain/Tile6", "UIHalloweenMarble/btn_pack", "UIHalloweenGift/Pack0/Info"},
    .price = "GoodsInfoPopNormal/buy"};

struct MarblePurchases : PurchaseFixture {
  MarblePurchases() { Player::newcomer.clientSt |= 1 << int(Define::C_Common::ClientStatusType::UIHalloweenMarble); }
};
INSTANTIATE_TEST_SUITE_P(, MarblePurchases, testing::ValuesIn(PurchaseFixture::Cases({kPack, kPackFromItsList})),
                         PurchaseFixture::Name);
TEST_P(MarblePurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
