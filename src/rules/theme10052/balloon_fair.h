#pragma once
// In the base game, coins of three colours fill three balloons. A balloon that bursts starts free games.

#include <algorithm>
#include <array>
#include <vector>

namespace BalloonFair {

enum Color { Green, Red, Purple, kColors };  // green coins bring more rows, red ones more coins, purple ones more spins
using Colors = unsigned;                     // a set of colours, with one bit for each
constexpr Colors BitOf(int color) { return 1U << color; }

// The balloons that burst to start each kind of free games, as bits. The index is the server's number of the kind.
constexpr std::array<Colors, 8> kGames = {0, 0b001, 0b100, 0b010, 0b101, 0b011, 0b110, 0b111};
constexpr Colors ColorsOf(int game) { return game > 0 && game < int(kGames.size()) ? kGames[std::size_t(game)] : 0; }
constexpr int GameOf(Colors colors) { return int(std::ranges::find(kGames, colors) - kGames.begin()); }
// Indices in a list from the server:
// - kLevelPlace: how full each of the three balloons is
// - kRingPlace: number of lit lamps on the ferris wheel
constexpr std::array<std::size_t, kColors> kLevelPlace = {0, 2, 1};
constexpr std::size_t kRingPlace = 3;
constexpr int kRingLamps = 12, kFullBalloon = 2;

// --- Symbols ---

constexpr int kFirstValue = 3000, kFirstColor = 6000, kWheelSymbol = 2001;
constexpr bool IsValue(int symbol) { return symbol >= kFirstValue && symbol < kFirstColor; }
constexpr int ColorOf(int symbol) {  // a coin's colour; -1: a coin without a colour, or another symbol
  return symbol >= kFirstColor && symbol < kFirstColor + 1000 * kColors ? (symbol - kFirstColor) / 1000 : -1;
}
// The number on a coin: tenths of the bet, rows or spins, depending on the kind of coin.
constexpr int NumberOf(int symbol) { return symbol % 1000; }

// --- Wheels ---

constexpr int kStart = 0, kMoreSpins = 2051, kMoreCoins = 2061, kFirstJackpot = 21, kLastJackpot = 26;
// Results of the free games' wheel:
// - kBoost: further coins are worth more
// - above kTimes: multiplies all collected coins; 302 doubles them
constexpr int kBoost = 100, kTimes = 300;
constexpr std::array kWheel = {1, 26, 3, 21, 2061, 2, 23, 1, 22, 3, 25, 2051, 2, 24};
constexpr std::array kFreeWheel = {100, 26, 305, 23, 302, 25, 100, 21, 100, 22, 303, 24};
constexpr bool IsJackpot(int result) { return result >= kFirstJackpot && result <= kLastJackpot; }
// The first MORE SPINS adds 1, the second one adds 2, and so on. MORE COINS works the same way. Returns the sum.
constexpr int SumOf(int times) { return times * (times + 1) / 2; }

// --- The bar below a column of the free games ---

struct Column {
  static constexpr int kCoinsOfLevel = 3;
  int coins = 0, tenths = 0;  // number of coins collected, and their worth in tenths of the bet
  int Level() const { return std::min(coins / kCoinsOfLevel, 2); }
  // Number of coins collected towards the next level.
  int Pips() const { return Level() < 2 ? coins % kCoinsOfLevel : 0; }
  void Add(int more, int worth) { coins += more, tenths += worth; }
};
constexpr int kRows = 10, kFirstRows = 4, kFirstSpins = 8;
// Returns into how many coins a red coin bursts. The server's `value` is 0 for one coin, 2 for three, and 3 for six.
constexpr int PartsOf(int value) { return value == 2 ? 3 : value == 3 ? 6 : 1; }

}  // namespace BalloonFair
