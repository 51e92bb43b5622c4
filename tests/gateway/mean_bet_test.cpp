#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"

struct Gathered {
  const char *machine, *by, *leadsTo;
};
class EachWay : public testing::TestWithParam<Gathered> {};

// Players collect symbols for these features over many spins. So the features must be played at the average bet.
TEST_P(EachWay, LeadsToAFeatureAtItsAverageBet) {
  constexpr std::int64_t kLow = 60'000, kHigh = 300'000;
  constexpr int kTurns = 5;
  AtMachine at(GetParam().machine);
  for (int turn = 0; turn < kTurns; ++turn) {
    at.Spin(kLow, Wish(GetParam().by));
    at.EndTurn();
  }
  const Slot2::Rsp_Spin& spin = at.Spin(kHigh, Wish(GetParam().leadsTo));
  const bool isFree = at.session.Pending() == Slot2::FEATURE_FREE_GAME;
  const std::int64_t bet = isFree ? *spin.freeGame->bet : *spin.bonusGame->bet;
  EXPECT_TRUE(isFree ? spin.freeGame->avgBet : spin.bonusGame->avgBet) << "the reply says that this is the average bet";
  EXPECT_GT(bet, kLow / 2);
  EXPECT_LT(bet, (kLow + kHigh) / 2);
}

INSTANTIATE_TEST_SUITE_P(
    , EachWay,
    testing::Values(Gathered{"10001", "coins 2", "stage 3"}, Gathered{"10001", "coins 2", "wheel 4"},
                    Gathered{"10002", "nothing", "stage 3"}, Gathered{"10002", "nothing", "pick 4"},
                    Gathered{"10004", "nothing", "stage 3"}, Gathered{"10004", "nothing", "slot 22"},
                    Gathered{"10005", "win", "stage 8"}, Gathered{"10005", "win", "card 1"},
                    Gathered{"10045", "figures 1", "super"}, Gathered{"10055", "bonus 1", "super"},
                    Gathered{"10056", "drum 3", "pick 1"}, Gathered{"10057", "free 1", "free 1 1"},
                    Gathered{"10062", "free game", "super"}, Gathered{"10068", "bonus 1", "super"}),
    [](const auto& test) {
      std::string name = std::string(test.param.machine) + '_' + test.param.leadsTo;
      std::ranges::replace(name, ' ', '_');
      return name;
    });
