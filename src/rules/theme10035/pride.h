#pragma once
// Rules that the lions' machine and its server share. Four baskets above the reels each have a number of free games.
// Flowers are symbols that land on the fourth reel: each one adds a free game to the basket of its kind. During free
// games, lions can be copied to additional boards, on which the reels without lions spin again.

#include <algorithm>
#include <array>
#include <span>

#include "rules/cells.h"

namespace Pride {

constexpr int kReels = 5, kRows = 4, kCrowned = 1, kLion = 2, kGrass = 13;
// kFlowerReel: index of the only reel on which flowers and jeeps land. A jeep can start the wheel.
constexpr int kWild = 1001, kMango = 3000, kFirstFlower = 3001, kBaskets = 4, kJeep = 3006, kFlowerReel = 3;

constexpr bool IsLion(int symbol) { return symbol == kCrowned || symbol == kLion; }
constexpr bool IsWild(int symbol) { return symbol >= kWild && symbol <= kWild + 9; }
// The factor by which a wild multiplies the win, e.g. 3 for symbol 1003.
constexpr int TimesOf(int symbol) { return IsWild(symbol) ? symbol - kWild + 1 : 1; }
constexpr bool IsScatter(int symbol) { return symbol >= kMango; }
constexpr int BasketOf(int symbol) {  // the basket to which this flower adds a free game; -1: the symbol is no flower
  return symbol >= kFirstFlower && symbol < kFirstFlower + kBaskets ? symbol - kFirstFlower : -1;
}

// Number of free games in each basket at the start. Once flowers have added kGamesToLight games to a basket, it lights
// up. Its free games then have a crowned lion in each spin.
constexpr std::array<int, kBaskets> kSpins = {8, 12, 16, 50};
constexpr int kGamesToLight = 10;

// ---- Free games ----

// Turns the symbols in these rows of the first reel into crowned lions. Only a crowned lion on the first reel can bring
// additional boards.
Grid WithCrowns(Grid reels, std::span<const int> rows);
int LionReels(const Grid& reels);  // number of reels with lions, from the first reel on, up to one without lions
// True if the first reel has a crowned lion. Without it, lions cause no anticipation.
bool LeadsOn(const Grid& reels);

// Returns an additional board, read from the server's list of cells. It only has lions, wilds and grass; in the list,
// grass is 0.
Grid BoardOf(std::span<const int> cells);
// Returns an additional board before its spin: the lions of `reels` in their cells, and 0 in all others.
Grid StayingOn(const Grid& reels);
// number of reels, from the first one on, that have a lion or a wild; these reels pay
int FilledReels(const Grid& board);

// The wheel's sectors, counter-clockwise from the pointer, as the server numbers them.
constexpr std::array kSectors = {3, 5, 4, 6, 1, 2};
constexpr bool IsJackpot(int sector) { return sector == 3 || sector == 6; }
// Each basket has its own free games. Returns the basket whose games this sector of the wheel starts.
constexpr int BasketOnWheel(int sector) { return sector == 2 || sector == 4 ? 1 : 0; }

}  // namespace Pride
