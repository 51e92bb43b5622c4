// The bars below the fair's columns hold what has landed there, and the wheel multiplies all of them.

#include "api/slot.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "spins_fixture.h"
#include "ui/coins/coins.h"

struct FairWords : Spins {
  FairWords() : Spins("1052") {}
};

TEST_F(FairWords, TheWheelMultipliesWhatTheBarsHold) {
  Wish("burst 1\nland 3020\nturn 303\n");
  game.Tap("ButtonSpin");
  std::string before, after;
  int column = -1;
  std::int64_t bet = 0;
  const auto amount = [&](int bar) {
    const std::string name = "Bar" + std::to_string(bar) + "/Amount";
    return game.Sees(name) ? game.Text(name) : "";
  };
  game.Until(
      [&] {
        PressOn();
        if (!Model<ISlotGameModel>()->HasFreeGame) return false;
        bet = Model<ISlotGameModel>()->FreeGame->bet;
        for (int bar = 0; column < 0 && bar < 5; ++bar)
          if (!amount(bar).empty()) column = bar, before = amount(bar);
        if (column >= 0) after = amount(column);
        return column >= 0 && after != before;
      },
      120);
  EXPECT_EQ(before, Coins::TransSymbolValue(bet * 2, 3));
  EXPECT_EQ(after, Coins::TransSymbolValue(bet * 6, 3));
}
