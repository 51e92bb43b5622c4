// Whatever comes between a press on a price of the holiday's pass and its gifts.

#include "paying.h"

namespace {

void OpenPass(WholeGame& he) {
  he.TapLobbyButton("Halloween");
  he.game.Until("UIHalloweenMain");
  he.game.Wait(1);
  he.game.Tap("Tile1");
  he.game.Until("UIHalloweenPassInfo");
  he.game.Wait(1);
}

const Sold kGold{.name = "Gold",
                 .events = "holiday 1\n",
                 .item = 2321,
                 .open =
                     [](WholeGame& he) {
                       OpenPass(he);
                       if (!he.game.Sees("UIHalloweenPassInfo/BuyBtn_gold")) return;  // it is his by now
                       he.game.Tap("UIHalloweenPassInfo/BuyBtn_gold");
                       he.game.Until("UIHalloweenPassBuy");
                       he.game.Wait(1);
                     },
                 .price = "UIHalloweenPassBuy/BuyBtn_gold",
                 .isOnce = true};
const Sold kDiamondFromItsGifts{.name = "DiamondFromItsGifts",
                                .events = "holiday 1\nholiday points 130\n",
                                .item = 2322,
                                .open =
                                    [](WholeGame& he) {
                                      OpenPass(he);
                                      he.game.Tap("UIHalloweenPassInfo/CollectBtn");
                                      he.game.Until("UIPassCollect");
                                      he.game.Wait(1);
                                      he.game.Tap("UIPassCollect/unlockButton");
                                      he.game.Until("UIHalloweenPassBuy");
                                      he.game.Wait(1);
                                    },
                                .price = "UIHalloweenPassBuy/BuyBtn_diamond",
                                .isOnce = true};
const Sold kDiamondFromItsList{.name = "DiamondFromItsList",
                               .events = "holiday 1\nholiday points 130\n",
                               .item = 2322,
                               .open =
                                   [](WholeGame& he) {
                                     OpenPass(he);
                                     he.game.Tap("level3/track2");
                                     he.game.Until("UIHalloweenPassBuy");
                                     he.game.Wait(1);
                                     he.game.Tap("UIHalloweenPassBuy/btn_diamond");
                                     he.game.Until("GoodsInfoPopNormal");
                                     he.game.Wait(1);
                                   },
                               .price = "GoodsInfoPopNormal/buy",
                               .isOnce = true};

struct OfTheFestsPass : Paying {};
INSTANTIATE_TEST_SUITE_P(, OfTheFestsPass,
                         testing::ValuesIn(Paying::Cases({kGold, kDiamondFromItsGifts, kDiamondFromItsList})),
                         Paying::Name);
TEST_P(OfTheFestsPass, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
