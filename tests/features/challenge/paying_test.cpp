// Buys the challenge's pass and boosts. Each test case interrupts the purchase in another way.

#include "gateway/player.h"
#include "purchase_fixture.h"

namespace {

const ProductCase kPass{.name = "Pass",
                        .events = "merge level 1\n",
                        .item = 1510,
                        .button = "Challenge_Merge",
                        .way = {"PassInfo"},
                        .price = "UIChallengePassInfo_Merge/BuyBtn",
                        .isOnce = true};
// The player has unclaimed gifts, so their list opens by itself. The pass is bought on that page.
const ProductCase kPassFromItsGifts{.name = "PassFromItsGifts",
                                    .events = "pipe level 1\nchallenge pass 30\n",
                                    .item = 1510,
                                    .button = "Challenge_Merge",
                                    .price = "UICollectPass_Merge/BuyBtn",
                                    .isOnce = true};
const ProductCase kBoosts{.name = "Boosts",
                          .events = "merge level 1\n",
                          .item = 1501,
                          .button = "Challenge_Merge",
                          .way = {"Prop1"},
                          .price = "UIChallengeShop/Node0/Buy"};
const ProductCase kBoostsFromTheirList{.name = "BoostsFromTheirList",
                                       .events = "pipe level 1\n",
                                       .item = 1504,
                                       .button = "Challenge_Merge",
                                       .way = {"Prop1", "UIChallengeShop/Node1/Info"},
                                       .price = "GoodsInfoPopNormal/buy"};

struct ChallengePurchases : PurchaseFixture {
  static constexpr std::int64_t kGuided = 3 << 12;
  ChallengePurchases() { Player::newcomer.clientSt |= kGuided; }
};
INSTANTIATE_TEST_SUITE_P(, ChallengePurchases,
                         testing::ValuesIn(PurchaseFixture::Cases({kPass, kPassFromItsGifts, kBoosts,
                                                                   kBoostsFromTheirList})),
                         PurchaseFixture::Name);
TEST_P(ChallengePurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
