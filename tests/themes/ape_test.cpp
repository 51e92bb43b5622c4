// The ape's respins have helpers: what they make of the coins is what he gets.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "ui/coins/coins.h"

struct ApeRespins : Spins {
  std::vector<std::string> sums;  // of the fruits that he has cut
  std::string paid;               // as he has last read it

  ApeRespins() : Spins("1008") {}
  void Watch() override {
    if (game.Sees("rewardFrame")) paid = game.Text("rewardFrame/reward");
    if (game.Sees("TextFruitSum"))
      if (const std::string now = game.Text("TextFruitSum"); sums.empty() || sums.back() != now) sums.push_back(now);
    for (int i = 0; i < 5; ++i)
      if (const std::string fruit = "Fruit" + std::to_string(i); game.Sees(fruit) && Any(40) == 0)
        return game.TapAt(Input::WorldToScreen(game.Find(fruit).Position()));
  }
};

TEST_F(ApeRespins, EachCutAddsTheNextFruitAndAllOfItIsPaid) {
  for (const char* const wish : {"pick respin", "power respin", "times respin"}) {
    SCOPED_TRACE(wish);
    sums.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const auto own = Own<Slot2::TZuduRuzaBonusGame>(bonus);
    std::vector<std::string> expected = {"0"};
    std::int64_t sum = 0;
    for (const std::int64_t fruit : own->pickList) expected.push_back(Coins::TransSymbolValue(sum += fruit, 3));
    if (!sums.empty() || wish == std::string("pick respin")) EXPECT_EQ(sums, expected);
    EXPECT_EQ(paid, Written(bonus->bonusWin));
  }
}
