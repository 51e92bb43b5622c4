// odds 10000 [SPINS [BET]]   plays 100,000 spins at a machine of the built-in gateway. For each bet, it prints how much
// the machine pays back, how often its reels win (35 to 45 % of the spins are intended), and how often its features
// come. It fails if a value is beyond the limits in machine_odds.h. To see whether a jackpot can be won at all, it
// needs two million spins. At the end, it prints the payback for players who change their bets to win more (habits.h).
//
// odds 10000 wishes [SPINS]   prints outcomes that tests can wish for, but that normal spins at the highest bet hardly
// ever bring. A few outcomes are rare on purpose. For each outcome, it prints the field of the server's reply that
// shows it. "featureList 123", for example, stands for free games and a bonus at the same time.

#include <cstdio>

#include "engine/log.h"
#include "tools/by_chance.h"
#include "tools/habits.h"
#include "tools/machine_odds.h"

namespace {

void Print(const MachineOdds& odds) {
  std::printf("bet %lld: pays back %.1f %% (+- %.1f), wins in %.1f %% of the spins, no feature in %d at most\n",
              static_cast<long long>(odds.bet), odds.PaysBack(), odds.Error(), 100 * double(odds.wins) / odds.spins,
              odds.longestPlain);
  const auto line = [&](const std::string& name, const MachineOdds::Share& share, const char* note) {
    std::printf("  %-12s %5.1f %%", name.c_str(), 100 * double(share.coins) / double(odds.bet) / odds.spins);
    if (share.times > 0) std::printf("   once in %.0f spins", double(odds.spins) / double(share.times));
    if (share.collected > 0)
      std::printf(", %.0f %% for less than %lld bets", 100 * double(share.small) / double(share.collected),
                  static_cast<long long>(MachineOdds::kSmallWin));
    std::printf("%s\n", note);
  };
  for (const auto& [name, share] : odds.shares) line(name, share, "");
  if (odds.oneWonMost > 0)
    std::printf("  in %lld rounds, one free game won most: in %lld the last one, by chance it would be %.0f\n",
                (long long)odds.oneWonMost, (long long)odds.lastWonMost, odds.lastByChance);
  if (odds.atTable > 0) std::printf("  %-12s %5.1f %%, beside the above\n", "table game", odds.AtTable());
  for (const auto& [id, share] : odds.jackpots) line("jackpot " + std::to_string(id), share, ", among the above");
}

// Allows values to be beyond their limits by up to two standard errors. Larger differences hardly ever come by chance.
bool IsWanted(const MachineOdds& odds) {
  const std::vector<std::string> faults = odds.Faults(2);
  for (const std::string& fault : faults) std::printf("  NOT AS WANTED: %s\n", fault.c_str());
  return faults.empty();
}

bool PlayPrizes(const SlotMachine& machine) {
  constexpr int kKinds = 4, kSpins = 8, kGames = 10'000;
  bool isWanted = true;
  for (int kind = 0; kind < kKinds; ++kind) {
    const MachineOdds odds = OddsOfPrize(machine, kind, kSpins, kGames);
    std::printf("kind %d: %d free spins bring %.1f bets, and become %.1f\n", kind, kSpins,
                double(odds.shares.at("free games").coins) / double(odds.bet) / kGames,
                double(odds.freeSpins) / kGames);
    isWanted = IsWanted(odds) && isWanted;
  }
  return isWanted;
}

bool Play(const SlotMachine& machine, int spins, const std::vector<std::int64_t>& bets) {
  bool isWanted = true;
  for (const std::int64_t bet : bets) {
    const MachineOdds odds = OddsOf(machine, bet, spins), visits = OddsOfVisits(machine, bet, spins);
    Print(odds);
    isWanted = IsWanted(odds) && isWanted;
    std::printf("  a first visit pays back %.1f %% (+- %.1f)\n", visits.PaysBack() + visits.AtTable(), visits.Error());
    isWanted = IsWanted(visits) && isWanted;
  }
  return isWanted;
}

void PrintRareOutcomes(const std::string& folder, int spins) {
  constexpr int kRarerThan = 20'000;
  SetLogLevel(LogLevel::Off);  // some wishes are tried with impossible numbers, whose errors would fill the output
  for (const RareOutcome& outcome : RareOutcomes(folder, spins, kRarerThan)) {
    std::printf("\"%s\": %s", outcome.wish.c_str(), outcome.field.c_str());
    const char* before = " ";
    for (const auto& [value, times] : outcome.times) {
      std::printf("%s%lld ", std::exchange(before, ", "), static_cast<long long>(value));
      times > 0 ? std::printf("once in %d spins", spins / times) : std::printf("never");
    }
    std::puts("");
  }
}

// Checks that players who change their bets win neither more nor less than others.
bool PlayHabits(const SlotMachine& machine, int spins) {
  bool areWanted = true;
  for (const Habit& habit : kHabits) {
    const HabitOdds odds = OddsOf(machine, habit, spins);
    const bool isWanted = odds.IsWanted(habit, 2);
    std::printf("who %-34s gets back %.1f %% (+- %.1f)%s\n", habit.name, odds.PaysBack(), odds.Error(),
                isWanted ? "" : "   NOT AS WANTED");
    areWanted = areWanted && isWanted;
  }
  return areWanted;
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 2) {
    std::fputs("odds 10000 [SPINS [BET]]\nodds 10000 wishes [SPINS]\n", stderr);
    return 2;
  }
  constexpr int kSpins = 100'000;
  const std::string folder = "gateway/machines/theme" + std::string(arguments[1]);
  const auto machine = SlotMachine::Load(folder + "/rules.json");
  if (machine->isPrize) return PlayPrizes(*machine) ? 0 : 1;
  if (count > 2 && arguments[2] == std::string("wishes"))
    return PrintRareOutcomes(folder, count > 3 ? std::stoi(arguments[3]) : 2 * kSpins), 0;
  const auto bets = count > 3 ? std::vector<std::int64_t>{std::stoll(arguments[3])} : machine->bets;
  const int spins = count > 2 ? std::stoi(arguments[2]) : kSpins;
  const bool isWanted = Play(*machine, spins, bets);
  return PlayHabits(*machine, spins / 2) && isWanted ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "odds: %s\n", error.what());
  return 2;
}
