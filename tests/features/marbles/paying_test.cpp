// Whatever comes between a press on the price of marbles and their award.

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

struct OfMarbles : Paying {
  OfMarbles() { Player::newcomer.clientSt |= 1 << int(Define::C_Common::ClientStatusType::UIHalloweenMarble); }
};
INSTANTIATE_TEST_SUITE_P(, OfMarbles, testing::ValuesIn(Paying::Cases({kPack, kPackFromItsList})), Paying::Name);
TEST_P(OfMarbles, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
