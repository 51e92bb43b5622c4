// Buys packs of marbles, with any interruption between the press on the price and the award.

#include "paying.h"
#include "api/player_flags.h"
#include "gateway/player.h"

namespace {

const Sold kPack{.name = "Pack",
                 .events = "holiday 1\nmarbles 5\n",
                 .item = 2312,
                 .button = "Halloween",
                 .way = {"UIHalloweenMain/Tile6", "UIHalloweenMarble/btn_pack"},
                 .price = "UIHalloweenGift/Pack1/Buy"};
const Sold kPackFromItsList{
    .name = "PackFromItsList",
    .events = "holiday 1\nmarbles 5\n",
    .item = 2311,
    .button = "Halloween",
    .way = {"UIHalloweenMain/Tile6", "UIHalloweenMarble/btn_pack", "UIHalloweenGift/Pack0/Info"},
    .price = "GoodsInfoPopNormal/buy"};

struct MarblePurchases : Paying {
  MarblePurchases() { Player::newcomer.clientSt |= 1 << int(Define::C_Common::ClientStatusType::UIHalloweenMarble); }
};
INSTANTIATE_TEST_SUITE_P(, MarblePurchases, testing::ValuesIn(Paying::Cases({kPack, kPackFromItsList})), Paying::Name);
TEST_P(MarblePurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
