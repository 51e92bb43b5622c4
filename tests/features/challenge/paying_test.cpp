// Whatever comes between a press on a price of the challenge and its award.

#include "paying.h"
#include "gateway/player.h"

namespace {

const Sold kPass{.name = "Pass",
                 .events = "merge level 1\n",
                 .item = 1510,
                 .button = "Challenge_Merge",
                 .way = {"PassInfo"},
                 .price = "UIChallengePassInfo_Merge/BuyBtn",
                 .isOnce = true};
// It opens by itself when some of them wait.
const Sold kPassFromItsGifts{.name = "PassFromItsGifts",
                             .events = "pipe level 1\nchallenge pass 30\n",
                             .item = 1510,
                             .button = "Challenge_Merge",
                             .price = "UICollectPass_Merge/BuyBtn",
                             .isOnce = true};
const Sold kBoosts{.name = "Boosts",
                   .events = "merge level 1\n",
                   .item = 1501,
                   .button = "Challenge_Merge",
                   .way = {"Prop1"},
                   .price = "UIChallengeShop/Node0/Buy"};
const Sold kBoostsFromTheirList{.name = "BoostsFromTheirList",
                                .events = "pipe level 1\n",
                                .item = 1504,
                                .button = "Challenge_Merge",
                                .way = {"Prop1", "UIChallengeShop/Node1/Info"},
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
