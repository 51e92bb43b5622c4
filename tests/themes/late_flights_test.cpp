// Coins may still fly when the player chooses another bet. These coins must not count for the new bet.

#include "api/bets.h"
#include "machine_fixture.h"
#include "screen_log.h"

struct Flight {
  // `ofOther`: an earlier spin with another bet
  // `wish`: the spin to test; its coins still fly when the player chooses the other bet
  // `place`: the part of the screen that shows how much was collected with the chosen bet
  const char *machine, *ofOther, *wish, *place;
};
struct LateFlights : MachineFixture, testing::WithParamInterface<Flight> {
  LateFlights() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, LateFlights,
                         testing::Values(Flight{"1025", "wild 0 0 1", "wild 0 0 3", "Multiplier"},
                                         Flight{"1029", "level 1", "level 2", "Stars/Star{}"},
                                         Flight{"1035", "free game 1", "flower 1", "TextGames0"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(LateFlights, BelongToTheBetThatWasPlayed) {
  const auto bets = System<IBetSystem>();
  const std::int64_t played = bets->GetCurBet();
  const auto other = std::ranges::find_if(bets->BetList(), [&](std::int64_t bet) { return bet != played; });
  const auto choose = [&](std::int64_t bet) {
    bets->SetCurBet(bet, false);
    return ScreenLog{GetParam().place}.ReadNew();
  };
  choose(*other);
  PlayTurn(GetParam().ofOther);
  game.Wait(3);
  const std::string ofOther = choose(*other);
  choose(played);
  // Spins until a spin wins nothing, because paying a win takes longer than the flight that is tested.
  for (std::int64_t before = 0; before == 0 || Coins() > before - played;) {
    before = Coins();
    PlayTurn(GetParam().wish);
  }
  EXPECT_EQ(choose(*other), ofOther);
  game.Wait(3);
  EXPECT_EQ(ScreenLog{GetParam().place}.ReadNew(), ofOther);
  EXPECT_NE(choose(played), ofOther);
}
