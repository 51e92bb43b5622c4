// What each machine gives its players, by few spins: they only find one that gives far too much or too little. What it
// gives exactly says tools/odds.

#include <gtest/gtest.h>

#include <filesystem>

#include "tools/machine_odds.h"

namespace {

struct EachMachine : testing::TestWithParam<std::string> {
  std::unique_ptr<SlotMachine> machine = SlotMachine::Load(GetParam());
};

void ExpectGamesToBringSomething(const MachineOdds& odds) {
  constexpr double kChance = 4;  // may add so much to what few games show
  EXPECT_LE(odds.EmptyGames(), MachineOdds::kMostEmpty + kChance) << odds.freeGames << " free games";
}

TEST_P(EachMachine, PaysBackMostOfTheStakesAndItsFreeGamesBringSomething) {
  constexpr int kSpins = 6000;
  constexpr double kChance = 35;
  if (machine->isPrize) return ExpectGamesToBringSomething(OddsOfPrize(*machine, 0, 8, 200));
  for (const std::int64_t bet : {machine->bets.front(), machine->bets.back()}) {
    SCOPED_TRACE("bet " + std::to_string(bet));
    const MachineOdds odds = OddsOf(*machine, bet, kSpins);
    EXPECT_GT(odds.PaysBack(), MachineOdds::kLeastBack - kChance);
    EXPECT_LT(odds.PaysBack(), MachineOdds::kMostBack + kChance);
    ExpectGamesToBringSomething(odds);
  }
}
INSTANTIATE_TEST_SUITE_P(, EachMachine, testing::ValuesIn(SlotMachine::FilesIn("gateway/machines")),
                         [](const auto& file) {
                           return std::filesystem::path(file.param).parent_path().filename().string();
                         });

}  // namespace
