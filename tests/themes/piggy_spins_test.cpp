#include "spins_fixture.h"

// The piggy machine, played in the whole game.
struct Piggy : Spins {
  Piggy() : Spins("1001") {}
};

TEST_F(Piggy, TheBalanceShownIsTheGateways) {
  Play(40, {"nothing", "coins 2", "coins 5", "coins 8", "win 1", "win 3", "win 12", "win 40", "jackpot 0", "jackpot 1",
            "map", "wheel 4", "wheel 1", "free game", "stage 3", "stage 7", "stage 12 5"});
}
