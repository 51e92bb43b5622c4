// month LEVEL COINS BET [DAYS [SEED]]   simulates a player who comes each day, plays about 125 spins at the bets that
// the machines propose, and collects all rewards. It prints the player's coins for each day, and where they came from.
// This shows whether the rewards are too high or too low for the bets. With level 0, a new player begins, and first
// spends an evening in eight machines.

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "tools/regular_player.h"

namespace {

constexpr const char* kUsage = "month LEVEL COINS BET [DAYS [SEED]]\nmonth 0 0 0 [DAYS [SEED]]\n";

void Play(const RegularStart& start, int days, std::uint64_t seed) {
  const std::string files = std::filesystem::temp_directory_path() / ("month" + std::to_string(getpid()));
  std::filesystem::create_directories(files);
  constexpr int kMachines = 8, kSpins = 90;
  RegularPlayer player(files, start.level > 0 ? std::optional(start) : std::nullopt, seed);
  for (int machine = 0; start.level == 0 && machine < kMachines; ++machine) player.TryMachine(kSpins);
  std::map<std::string, std::int64_t> before;
  std::map<std::string, double> earned;  // coins by their source, as the number of spins that they pay
  std::printf("day   level          coins        bet   spins that they pay\n");
  for (int day = 1; day <= days; ++day) {
    player.PlayDay();
    for (const auto& [from, coins] : player.Earned())
      earned[from] += double(coins - std::exchange(before[from], coins)) / double(player.Bet());
    std::printf("%3d   %5lld %14lld %10lld   %lld\n", day, (long long)player.PlayerData().level,
                (long long)player.PlayerData().coins, (long long)player.Bet(),
                (long long)(player.PlayerData().coins / player.Bet()));
  }
  std::printf("lower bets: %d, without coins: %d, stamps: %d\n\n", player.LoweredBets(), player.TimesBroke(),
              player.Stamps());
  std::multimap<double, std::string, std::greater<>> most;
  for (const auto& [from, spins] : earned) most.emplace(spins / days, from);
  for (const auto& [spins, from] : most) std::printf("%-28s %7.1f spins a day\n", from.c_str(), spins);
  std::filesystem::remove_all(files);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count < 4) return std::fputs(kUsage, stderr), 2;
  const auto number = [&](int place, std::int64_t otherwise) {
    return place < count ? std::stoll(arguments[place]) : otherwise;
  };
  Play({.level = number(1, 0), .coins = number(2, 0), .bet = number(3, 0)}, int(number(4, 30)),
       std::uint64_t(number(5, 1)));
} catch (const std::exception& error) {
  std::fprintf(stderr, "month: %s\n", error.what());
  return 1;
}
