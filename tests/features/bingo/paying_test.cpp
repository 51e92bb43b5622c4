// Buys more spins for a bingo card. Each test case interrupts the purchase in another way.

#include "purchase_fixture.h"

#include "gateway/player.h"

namespace {

void OpenCard(GameFixture& test) {
  test.game.Tap("BtnMail");
  test.game.Until("UIEmail");
  test.game.Tap("normalEmail/BtnPlay");
  test.game.Until("UIRazovo");
  test.game.Wait(6);  // seconds; the card has no spins left, so the offer of more spins opens
}
ProductCase Spins(const std::string& name, int item, const std::string& price) {
  return {.name = name, .events = "bingo card 0\n", .item = item, .open = OpenCard, .price = price, .isAskedFor = true};
}

std::vector<PayingCase> AllCases() {
  auto cases =
      PurchaseFixture::Cases({Spins("Eight", 2701, "item_0/btn_buy"), Spins("Twenty", 2702, "item_1/btn_buy")});
  // Leaves out a case that isn't possible here: the award opens before the player can enter a machine.
  std::erase_if(cases, [](const PayingCase& each) { return each.between.name == "WayToAMachine"; });
  return cases;
}

struct BingoPurchases : PurchaseFixture {
  BingoPurchases() {
    constexpr std::int64_t kGuides = 7 << 8;  // marks the card's guides as seen
    Player::newcomer.clientSt |= kGuides;
  }
};
INSTANTIATE_TEST_SUITE_P(, BingoPurchases, testing::ValuesIn(AllCases()), PurchaseFixture::Name);
TEST_P(BingoPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

}  // namespace
