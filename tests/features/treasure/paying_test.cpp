// Buys all missing keys of a chest, with any interruption between the press on the price and the keys.

#include "paying.h"
#include "features/treasure/treasure_system.h"

namespace {

const Sold kKeys{.name = "Keys",
                 .events = "age 30\ntreasure day 6\nkey 0 5\n",
                 .item = 611,
                 .open =
                     [](WholeGame& test) {
                       if (!test.game.Sees("BtnTreaSure")) return;  // no button leads there from a machine
                       test.game.Tap("BtnTreaSure");
                       test.game.Until("UITreasureMain");
                       test.game.Wait(1.5);
                       test.game.Tap("c0/BtnUnLock");
                       test.game.Until("UITreasureOpen");
                       if (!test.game.Sees("BtnGift")) return;
                       test.game.Tap("BtnGift");
                       test.game.Until("UITreasureGift");
                       test.game.Wait(0.5);
                     },
                 .price = "UITreasureGift/BtnBuy",
                 .isOnce = true,
                 .isAwarded = false};

struct TreasureKeyPurchases : Paying {};
INSTANTIATE_TEST_SUITE_P(, TreasureKeyPurchases, testing::ValuesIn(Paying::Cases({kKeys})), Paying::Name);
TEST_P(TreasureKeyPurchases, AreChargedOnceAndBringAllKeys) {
  Pay();
  // the first key may have been tried by now
  EXPECT_EQ(std::ranges::count(Treasures().Keys(0), int(TreasureKeys::kNone)), 0);
}

}  // namespace
