// The server refuses a spin, because the player has too few coins. The reels must stop again.

#include "api/bets.h"
#include "api/user.h"
#include "machine_fixture.h"

struct RefusedAtOnce : MachineFixture, testing::WithParamInterface<const char*> {
  RefusedAtOnce() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, RefusedAtOnce, testing::Values("1009", "1019", "1028", "1030", "1039"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(RefusedAtOnce, TheReelsLandAgain) {
  System<IBetSystem>()->SetMaxBet();
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  while (ServerValue() >= bet) PlayTurn("nothing\n");
  Leave();
  GoIn();
  FinishTurn(false);
  System<IBetSystem>()->SetMaxBet();
  // The game believes that the player has enough coins, so only the server refuses.
  Model<IUserModel>()->Gold(10 * bet);
  const std::int64_t left = ServerValue();
  game.Tap("ButtonSpin");
  game.Until("UIToast", 3);
  game.Wait(5);
  FinishTurn(false);
  EXPECT_EQ(ServerValue(), left);
}
