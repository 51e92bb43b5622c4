#pragma once
// Rules that the lions' machine and its server share. Four baskets contain free games. Each flower adds one free game
// to a basket.

#include <algorithm>
#include <array>
#include <span>

#include "rules/cells.h"

namespace Pride {

constexpr int kReels = 5, kRows = 4, kCrowned = 1, kLion = 2, kGrass = 13;
// kFlowerReel: index of the only reel on which flowers and jeeps land
constexpr int kWild = 1001, kMango = 3000, kFirstFlower = 3001, kBaskets = 4, kJeep = 3006, kFlowerReel = 3;

constexpr bool IsLion(int symbol) { return symbol == kCrowned || symbol == kLion; }
constexpr bool IsWild(int symbol) { return symbol >= kWild && symbol <= kWild + 9; }
// The factor by which a wild multiplies the win, e.g. 3 for symbol 1003.
constexpr int TimesOf(int symbol) { return IsWild(symbol) ? symbol - kWild + 1 : 1; }
constexpr bool IsScatter(int symbol) { return symbol >= kMango; }
constexpr int BasketOf(int symbol) {  // the basket to which this flower adds a free game; -1: no flower
  return symbol >= kFirstFlower && symbol < kFirstFlower + kBaskets ? symbol - kFirstFlower : -1;
}

// Number of free games in each basket at the start. A basket lights up after flowers have added kGamesToLight games.
constexpr std::array<int, kBaskets> kSpins = {8, 12, 16, 50};
constexpr int kGamesToLight = 10;

// ---- Free games ----

// Turns the symbols in these rows of the first reel into crowned lions.
Grid WithCrowns(Grid reels, std::span<const int> rows);
int LionReels(const Grid& reels);  // number of adjacent reels with lions, from the first reel on
// True if the first reel has a crowned lion. Without one, no lions stay for another spin.
bool LeadsOn(const Grid& reels);

// Converts the server's list of cells into a board. 0: an empty cell.
Grid BoardOf(std::span<const int> cells);
// Returns a board with only the lions of `reels`, which stay during the next spin.
Grid StayingOn(const Grid& reels);
// number of adjacent reels with a lion or a wild, from the first reel on
int FilledReels(const Grid& board);

// The server's numbers for the sectors of the wheel, counter-clockwise from the pointer.
constexpr std::array kSectors = {3, 5, 4, 6, 1, 2};
constexpr bool IsJackpot(int sector) { return sector == 3 || sector == 6; }
// Returns which free games this sector starts, as an index in kSpins. Only for sectors without a jackpot.
constexpr int BasketOnWheel(int sector) { return sector == 2 || sector == 4 ? 1 : 0; }

}  // namespace Pride
