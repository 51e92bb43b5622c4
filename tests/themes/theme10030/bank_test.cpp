// The lamps that lead to the super free games. They are locked below a certain bet.

#include "api/bets.h"
#include "api/slot.h"
#include "api/user.h"
#include "machine_fixture.h"

struct Bank_10030 : MachineFixture {
  Bank_10030() : MachineFixture("1030") {}
};

// At low bets, free games don't light the lamps that lead to super free games: the lamps are locked. A tip then opens
// by itself. The button below the tip, which raises the bet, must still work.
TEST_F(Bank_10030, APressRaisesTheBetAlsoWhileItsTipIsUp) {
  TriggerEvents("levels 30\n");
  PlayTurn("nothing\n");
  Model<IUserModel>()->Gold(1'000'000'000);
  System<IBetSystem>()->SetCurBet(Model<ISlotGameModel>()->BetList().front(), false);
  game.Until("BankTip", 1);
  game.Wait(0.5);
  game.Tap("BankButton");
  EXPECT_EQ(System<IBetSystem>()->GetCurBet(), Model<ISlotGameModel>()->UnLockBgCoin);
  EXPECT_FALSE(game.Sees("BankGrey"));
}
