// month LEVEL COINS BET [DAYS [SEED]]   what a player's coins do over weeks when he comes each day, spins some 125
// times at the bets that he is proposed, and collects all that he is given: day by day, and where they came from. It
// shows whether rewards and stakes fit each other.

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "tools/regular_player.h"

namespace {

constexpr const char* kUsage = "month LEVEL COINS BET [DAYS [SEED]]\n";

void Play(const RegularStart& start, int days, std::uint64_t seed) {
  const std::string files = std::filesystem::temp_directory_path() / ("month" + std::to_string(getpid()));
  std::filesystem::create_directories(files);
  RegularPlayer player(files, start, seed);
  std::int64_t bets = 0;
  std::printf("day   level          coins        bet   spins that they pay\n");
  for (int day = 1; day <= days; ++day) {
    player.PlayDay();
    bets += player.Bet();
    std::printf("%3d   %5lld %14lld %10lld   %lld\n", day, (long long)player.His().level, (long long)player.His().coins,
                (long long)player.Bet(), (long long)(player.His().coins / player.Bet()));
  }
  std::printf("lower bets: %d, without coins: %d, stamps: %d\n\n", player.Lowered(), player.Broke(), player.Stamps());
  std::multimap<std::int64_t, std::string, std::greater<>> earned;
  for (const auto& [from, coins] : player.Earned()) earned.emplace(coins, from);
  for (const auto& [coins, from] : earned)
    std::printf("%-28s %14lld   %6.1f spins a day\n", from.c_str(), (long long)coins, double(coins) / double(bets));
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
