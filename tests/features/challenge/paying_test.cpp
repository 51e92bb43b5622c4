// Whatever comes between a press on a price of the challenge and its award.

#include "paying.h"
#include "gateway/player.h"

namespace {

void OpenGame(WholeGame& he) {
  he.TapLobbyButton("Challenge_Merge");
  he.game.Until([&he] { return he.game.Sees("UIMergeMain") || he.game.Sees("UIWaterPipeMain"); });
  he.game.Wait(1);
}
void OpenShop(WholeGame& he) {
  OpenGame(he);
  he.game.Tap("Prop1");
  he.game.Until("UIChallengeShop");
  he.game.Wait(1);
}

const Sold kPass{.name = "Pass",
                 .events = "merge level 1\n",
                 .item = 1510,
                 .open =
                     [](WholeGame& he) {
                       OpenGame(he);
                       he.game.Tap("PassInfo");
                       he.game.Until("UIChallengePassInfo_Merge");
                       he.game.Wait(1);
                     },
                 .price = "UIChallengePassInfo_Merge/BuyBtn",
                 .isOnce = true};
// It opens by itself when some of them wait.
const Sold kPassFromItsGifts{.name = "PassFromItsGifts",
                             .events = "pipe level 1\nchallenge pass 30\n",
                             .item = 1510,
                             .open =
                                 [](WholeGame& he) {
                                   OpenGame(he);
                                   he.game.Until("UIChallengePassInfo_Merge");
                                   he.game.Wait(3);
                                 },
                             .price = "UICollectPass_Merge/BuyBtn",
                             .isOnce = true};
const Sold kBoosts{.name = "Boosts",
                   .events = "merge level 1\n",
                   .item = 1501,
                   .open = OpenShop,
                   .price = "UIChallengeShop/Node0/Buy"};
const Sold kBoostsFromTheirList{.name = "BoostsFromTheirList",
                                .events = "pipe level 1\n",
                                .item = 1504,
                                .open =
                                    [](WholeGame& he) {
                                      OpenShop(he);
                                      he.game.Tap("UIChallengeShop/Node1/Info");
                                      he.game.Until("GoodsInfoPopNormal");
                                      he.game.Wait(1);
                                    },
                                .price = "GoodsInfoPopNormal/buy"};

struct OfTheChallenge : Paying {
  static constexpr std::int64_t kGuided = 3 << 12;
  OfTheChallenge() { Player::newcomer.clientSt |= kGuided; }
};
INSTANTIATE_TEST_SUITE_P(, OfTheChallenge,
                         testing::ValuesIn(Paying::Cases({kPass, kPassFromItsGifts, kBoosts, kBoostsFromTheirList})),
                         Paying::Name);
TEST_P(OfTheChallenge, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
