// Whatever comes between a press on the price of marbles and their award.

#include "paying.h"
#include "api/player_flags.h"
#include "gateway/player.h"

namespace {

void OpenPacks(WholeGame& he) {
  he.TapLobbyButton("Halloween");
  he.game.Until("UIHalloweenMain");
  he.game.Wait(1);
  he.game.Tap("Tile6");
  he.game.Until("UIHalloweenMarble");
  he.game.Wait(1);
  he.game.Tap("btn_pack");
  he.game.Until("UIHalloweenGift");
  he.game.Wait(1);
}

const Sold kPack{.name = "Pack",
                 .events = "holiday 1\nmarbles 5\n",
                 .item = 2312,
                 .open = OpenPacks,
                 .price = "UIHalloweenGift/Pack1/Buy"};
const Sold kPackFromItsList{.name = "PackFromItsList",
                            .events = "holiday 1\nmarbles 5\n",
                            .item = 2311,
                            .open =
                                [](WholeGame& he) {
                                  OpenPacks(he);
                                  he.game.Tap("UIHalloweenGift/Pack0/Info");
                                  he.game.Until("GoodsInfoPopNormal");
                                  he.game.Wait(1);
                                },
                            .price = "GoodsInfoPopNormal/buy"};

struct OfMarbles : Paying {
  OfMarbles() { Player::newcomer.clientSt |= 1 << int(Define::C_Common::ClientStatusType::UIHalloweenMarble); }
};
INSTANTIATE_TEST_SUITE_P(, OfMarbles, testing::ValuesIn(Paying::Cases({kPack, kPackFromItsList})), Paying::Name);
TEST_P(OfMarbles, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
