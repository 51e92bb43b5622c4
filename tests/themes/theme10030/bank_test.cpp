// Lamps that count free games. They are locked at low bets.

#include "api/bets.h"
#include "api/slot.h"
#include "api/user.h"
#include "machine_fixture.h"

struct Bank_10030 : MachineFixture {
  Bank_10030() : MachineFixture("1030") {}
};

// At low bets, a tip says that the lamps are locked. The button below this tip must still raise the bet.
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
