#include "at_machine.h"

#include <gtest/gtest.h>

struct FullPots {
  const char *machine, *wish;
  int soon = 12;  // number of spins within which the full pot usually opens
};
class EachFull : public testing::TestWithParam<FullPots> {};

// A pot that looks full makes the player expect a feature, so it must open soon.
TEST_P(EachFull, OpensWithinAFewSpins) {
  constexpr std::int64_t kBet = 60000;
  constexpr int kPlayers = 40;
  int waiting = 0;
  for (int player = 0; player < kPlayers; ++player) {
    AtMachine at(GetParam().machine, std::uint64_t(player));
    const auto isWaiting = [&] { return at.session.Pending() == Slot2::FEATURE_MAIN_GAME; };
    at.Spin(kBet, Wish(GetParam().wish));
    for (int spins = 0; spins < GetParam().soon && isWaiting(); ++spins) at.Spin(kBet);
    waiting += isWaiting();
  }
  EXPECT_LE(waiting, kPlayers / 10);
}

INSTANTIATE_TEST_SUITE_P(, EachFull,
                         testing::Values(FullPots{"10008", "chest 2"}, FullPots{"10045", "levels 3 3 3"},
                                         FullPots{"10054", "pots 2 2 2"}, FullPots{"10056", "drum 3", 20},
                                         FullPots{"10057", "meters 25 25 25", 30}, FullPots{"10065", "pots 2 2 2"},
                                         FullPots{"10068", "pots 2 2 2"}),
                         [](const auto& test) { return std::string(test.param.machine); });
