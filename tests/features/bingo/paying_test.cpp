// More spins for a bingo card, whatever comes between.

#include "paying.h"

#include "gateway/player.h"

namespace {

void OpenCard(WholeGame& he) {
  he.game.Tap("BtnMail");
  he.game.Until("UIEmail");
  he.game.Tap("normalEmail/BtnPlay");
  he.game.Until("UIRazovo");
  he.game.Wait(6);  // its last spin is used up
}
Sold Spins(const std::string& name, int item, const std::string& price) {
  return {.name = name, .events = "bingo card 0\n", .item = item, .open = OpenCard, .price = price, .isAskedFor = true};
}

std::vector<PayingCase> AllCases() {
  auto cases = Paying::Cases({Spins("Eight", 2701, "item_0/btn_buy"), Spins("Twenty", 2702, "item_1/btn_buy")});
  // Their award comes as he leaves the card.
  std::erase_if(cases, [](const PayingCase& each) { return each.between.name == "WayToAMachine"; });
  return cases;
}

struct AtABingoCard : Paying {
  AtABingoCard() {
    constexpr std::int64_t kGuides = 7 << 8;  // he knows them
    Player::newcomer.clientSt |= kGuides;
  }
};
INSTANTIATE_TEST_SUITE_P(, AtABingoCard, testing::ValuesIn(AllCases()), Paying::Name);
TEST_P(AtABingoCard, HeIsChargedOnceAndToldOnce) { Pay(); }

}  // namespace
