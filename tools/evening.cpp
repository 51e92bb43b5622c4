// evening [COUNT [SEED]]   simulates the first evening of new players, who each play eight machines. After each
// machine, it prints how many coins unlucky, average and lucky players have. Coins are given as the number of spins
// that they pay, at the player's usual bet. At the end, it prints where the coins came from.

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "tools/regular_player.h"

namespace {

constexpr int kMachines = 8, kSpins = 90;

// Returns three values as text. 10 %, 50 % and 90 % of the players have less than these.
std::string Shares(std::vector<std::int64_t> all) {
  std::ranges::sort(all);
  std::string text;
  for (const std::size_t tenths : {1, 5, 9}) {
    char share[16];
    std::snprintf(share, sizeof share, "%9lld", (long long)all[(all.size() - 1) * tenths / 10]);
    text += share;
  }
  return text;
}

void Play(int evenings, std::uint64_t seed) {
  const std::string files = std::filesystem::temp_directory_path() / ("evening" + std::to_string(getpid()));
  struct Standing {
    std::vector<std::int64_t> coins, spins, bets, levels;
  } after[kMachines + 1];
  int lowered = 0, broke = 0;
  std::map<std::string, double> earned;  // coins by their source, as the number of spins that they pay
  for (int evening = 0; evening < evenings; ++evening) {
    std::filesystem::create_directories(files);
    RegularPlayer player(files, std::nullopt, seed + std::uint64_t(evening));
    const Player& data = player.PlayerData();
    const auto note = [&](Standing& standing) {
      standing.coins.push_back(data.coins / 1000);
      standing.spins.push_back(data.coins / data.usualBet);
      standing.bets.push_back(data.usualBet / 1000);
      standing.levels.push_back(data.level);
    };
    note(after[0]);
    std::map<std::string, std::int64_t> before;
    for (int machine = 1; machine <= kMachines; ++machine) {
      player.TryMachine(kSpins);
      note(after[machine]);
      for (const auto& [from, coins] : player.Earned())
        earned[from] += double(coins - std::exchange(before[from], coins)) / double(data.usualBet) / evenings;
    }
    lowered += player.LoweredBets() > 0, broke += player.TimesBroke() > 0;
    std::filesystem::remove_all(files);
  }
  std::printf(
      "after               spins                  million coins                usual bet                level\n");
  for (int machine = 0; machine <= kMachines; ++machine)
    std::printf("%d %s  %s  %s  %s\n", machine, Shares(after[machine].spins).c_str(),
                Shares(after[machine].coins).c_str(), Shares(after[machine].bets).c_str(),
                Shares(after[machine].levels).c_str());
  std::printf("of %d, %d had to lower their bet and %d were broke\n\n", evenings, lowered, broke);
  std::multimap<double, std::string, std::greater<>> most;
  for (const auto& [from, spins] : earned) most.emplace(spins, from);
  for (const auto& [spins, from] : most) std::printf("%-28s %7.1f spins\n", from.c_str(), spins);
}

}  // namespace

int main(int count, char** arguments) try {
  Play(count > 1 ? std::stoi(arguments[1]) : 100, count > 2 ? std::stoull(arguments[2]) : 1);
} catch (const std::exception& error) {
  std::fprintf(stderr, "evening: %s\n", error.what());
  return 1;
}
