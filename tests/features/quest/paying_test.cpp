// The passes of the journey, and the packs that help on it.

#include "paying.h"

namespace {

const std::vector<Sold> kSold = {
    {.name = "GoldPass",
     .events = "journey\n",
     .item = 711,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_gold",
     .isOnce = true},
    {.name = "DiamondPass",
     .events = "journey\n",
     .item = 712,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_diamond",
     .isOnce = true},
    {.name = "GoldPassForLess",
     .events = "journey\npass tickets 2\n",
     .item = 714,
     .way = {"Quest/BtnItem", "UIQuestIsland/Pass", "UIQuestPassInfo/BuyBtn"},
     .price = "BuyBtn_gold",
     .isOnce = true},
    {.name = "Pack",
     .events = "journey\n",
     .item = 733,
     .way = {"Quest/BtnItem", "UIQuestIsland/Sale"},
     .price = "UIQuestShop/Pack0/Buy"},
};

// The other passes go the gold one's way.
bool IsNews(const PayingCase& each) {
  return each.sold.name == "GoldPass" || each.sold.name == "Pack" || each.between.name.starts_with("Second");
}

struct OnTheJourney : Paying {};
INSTANTIATE_TEST_SUITE_P(, OnTheJourney, testing::ValuesIn(Paying::Cases(kSold, IsNews)), Paying::Name);
TEST_P(OnTheJourney, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
