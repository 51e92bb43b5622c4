// Clovers multiply wins or bring jackpots. Bags bring jackpots, too.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1039.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/machine_view.h"
#include "total_steps.h"

struct CloverWords_10039 : MachineFixture {
  CloverWords_10039() : MachineFixture("1039") {}
  static std::int64_t LinesWithClovers() {
    const auto own = OwnMessage<Slot2::LittleThemeInfo>(Model<ISlotGameModel>()->MainGame);
    std::int64_t coins = 0;
    for (const auto& line : own->winListL) coins += line->win;
    return coins;
  }
};

TEST_F(CloverWords_10039, MultipliesTheWinsOfItsLines) {
  for (const int times : {3, 5, 8}) {
    SCOPED_TRACE(times);
    TotalSteps total;
    msg::Sub<Slot2::TThemeInfo> won;
    do {  // spins until exactly one clover multiplies wins
      Wish("clover " + std::to_string(1000 + times));
      total.ReadNew();
      game.Tap("ButtonSpin");
      FinishTurn(false);
      game.Wait(1);
      won = Model<ISlotGameModel>()->MainGame;
    } while (won->winPos.size() != 1);
    const std::int64_t plain = LinesWithClovers();
    Sums told;
    told.Join(plain), told.Join(plain * (times - 1)), told.Join(won->baseWin - plain * times);
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
  }
}

TEST_F(CloverWords_10039, AJackpotShinesOnTheBarAndJoinsTheWin) {
  for (const auto& [wish, row] :
       {std::pair("jackpot 0", "Row0"), {"jackpot 4", "Row4"}, {"jackpot clover 1", "Row1"}}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    TotalSteps total;
    ScreenLog light{row + std::string("/jpeffect")};
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(1);
    const auto won = Model<ISlotGameModel>()->MainGame;
    ASSERT_EQ(won->jpWin.size(), 1U);
    Sums told;
    told.Join(LinesWithClovers()), told.Join(won->jpWin.front()->jpWin), told.Join(won->baseWin - LinesWithClovers());
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
    EXPECT_EQ(light.ReadNew(), "-\nwinframe\n-\n");
  }
}
