// Measures each machine's payout with few spins. This finds only a machine that pays far too much or too little;
// `tools/odds` measures exactly.

#include <gmock/gmock.h>

#include <filesystem>

#include "tools/machine_odds.h"

namespace {

struct EachMachine : testing::TestWithParam<std::string> {
  std::unique_ptr<SlotMachine> machine = SlotMachine::Load(GetParam());
};

using testing::IsEmpty;

TEST_P(EachMachine, PaysAsIntended) {
  constexpr int kSpins = 6000, kGames = 200;
  // Allowed difference, in standard errors. Hardly any machine differs that much by chance.
  constexpr double kErrors = 4;
  if (machine->isPrize) {
    EXPECT_THAT(OddsOfPrize(*machine, 0, 8, kGames).Faults(kErrors), IsEmpty());
    return;
  }
  for (const std::int64_t bet : {machine->bets.front(), machine->bets.back()}) {
    SCOPED_TRACE("bet " + std::to_string(bet));
    EXPECT_THAT(OddsOf(*machine, bet, kSpins).Faults(kErrors), IsEmpty());
    EXPECT_THAT(OddsOfVisits(*machine, bet, kSpins).Faults(kErrors), IsEmpty());
  }
}
INSTANTIATE_TEST_SUITE_P(, EachMachine, testing::ValuesIn(SlotMachine::FilesIn("gateway/machines")),
                         [](const auto& file) {
                           return std::filesystem::path(file.param).parent_path().filename().string();
                         });

// In some other machines, coins or houses of all free games pay at the end.
TEST(FreeGames, AreNotDecidedByTheLastOne) {
  for (const std::string name : {"10000", "10002", "10009", "10020", "10057"}) {
    const auto machine = SlotMachine::Load("gateway/machines/theme" + name + "/rules.json");
    constexpr int kSpins = 10'000;
    const MachineOdds odds = OddsOf(*machine, machine->bets.back(), kSpins);
    EXPECT_GE(odds.shares.at("free games").collected, 100) << name;
    EXPECT_LE(double(odds.lastWonMost), odds.lastByChance + 3 * std::sqrt(odds.lastByChance)) << name;
  }
}

}  // namespace
