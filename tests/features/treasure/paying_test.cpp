// Buys all missing keys of a chest. Each test case interrupts the purchase in another way.

#include "features/treasure/treasure_system.h"
#include "purchase_fixture.h"

namespace {

const ProductCase kKeys{.name = "Keys",
                        .events = "age 30\ntreasure day 6\nkey 0 5\n",
                        .item = 611,
                        .open =
                            [](GameFixture& test) {
                              // in a machine, no button leads to the treasure week
                              if (!test.game.Sees("BtnTreaSure")) return;
                              test.game.Tap("BtnTreaSure");
                              test.game.Until("UITreasureMain");
                              test.game.Wait(2);
                              test.game.Tap("c0/BtnUnLock");
                              test.game.Until("UITreasureOpen/word");
                              if (!test.game.Sees("BtnGift")) return;
                              test.game.Tap("BtnGift");
                              test.game.Until("UITreasureGift");
                              test.game.Wait(0.5);
                            },
                        .price = "UITreasureGift/BtnBuy",
                        .isOnce = true};

struct TreasureKeyPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, TreasureKeyPurchases, testing::ValuesIn(PurchaseFixture::Cases({kKeys})),
                         PurchaseFixture::Name);
TEST_P(TreasureKeyPurchases, AreChargedOnceAndBringAllKeys) {
  Pay();
  // No key may be missing. The keys can be in different states, because the player may have tried one already.
  EXPECT_EQ(std::ranges::count(Treasures().Keys(0), int(TreasureKeys::kNone)), 0);
}

}  // namespace
