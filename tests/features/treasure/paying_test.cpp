// All keys of a chest, and whatever comes between a press on their price and the chest.

#include "paying.h"
#include "features/treasure/treasure_system.h"

namespace {

const Sold kKeys{.name = "Keys",
                 .events = "age 30\ntreasure day 6\nkey 0 5\n",
                 .item = 611,
                 .open =
                     [](WholeGame& he) {
                       if (!he.game.Sees("BtnTreaSure")) return;  // in a machine nothing leads there
                       he.game.Tap("BtnTreaSure");
                       he.game.Until("UITreasureMain");
                       he.game.Wait(1.5);
                       he.game.Tap("c0/BtnUnLock");
                       he.game.Until("UITreasureOpen");
                       if (!he.game.Sees("BtnGift")) return;
                       he.game.Tap("BtnGift");
                       he.game.Until("UITreasureGift");
                       he.game.Wait(0.5);
                     },
                 .price = "UITreasureGift/BtnBuy",
                 .isOnce = true,
                 .isAwarded = false};

struct ForTheChests : Paying {};
INSTANTIATE_TEST_SUITE_P(, ForTheChests, testing::ValuesIn(Paying::Cases({kKeys})), Paying::Name);
TEST_P(ForTheChests, HeIsChargedOnceAndHasAllKeys) {
  Pay();
  EXPECT_EQ(std::ranges::count(Treasures().Keys(0), int(TreasureKeys::kNone)), 0);  // the first may be tried by now
}

}  // namespace
