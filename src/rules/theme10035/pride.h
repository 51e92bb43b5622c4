#pragma once
// What the lions' machine and its server must agree about. Flowers on the fourth reel fill four baskets with free
// games. There, lions on the first reels stay on further boards, whose other reels spin once more.

#include <algorithm>
#include <array>
#include <span>

#include "rules/cells.h"

namespace Pride {

constexpr int kReels = 5, kRows = 4, kCrowned = 1, kLion = 2, kGrass = 13;
constexpr int kWild = 1001, kMango = 3000, kFirstFlower = 3001, kBaskets = 4, kJeep = 3006, kDecides = 3;  // that reel

constexpr bool IsLion(int symbol) { return symbol == kCrowned || symbol == kLion; }
constexpr bool IsWild(int symbol) { return symbol >= kWild && symbol <= kWild + 9; }
constexpr int TimesOf(int symbol) { return IsWild(symbol) ? symbol - kWild + 1 : 1; }  // 1003 pays three times
constexpr bool IsScatter(int symbol) { return symbol >= kMango; }
constexpr int BasketOf(int symbol) {  // -1: it is no flower
  return symbol >= kFirstFlower && symbol < kFirstFlower + kBaskets ? symbol - kFirstFlower : -1;
}

// Free games in each basket to begin with. So many more light it up.
constexpr std::array<int, kBaskets> kSpins = {8, 12, 16, 50};
constexpr int kToLight = 10;

// ---- Free games ----

Grid WithCrowns(Grid reels, std::span<const int> rows);  // of the first reel
int LionReels(const Grid& reels);                        // from the first one on, until one has no lion
// They make a reel late and are heard when a crown on the first reel leads them.
bool LeadsOn(const Grid& reels);

// A further board has lions, wilds and grass only, which is 0 in its list. It begins with what stays on it.
Grid BoardOf(std::span<const int> cells);
Grid StayingOn(const Grid& reels);
int FilledReels(const Grid& board);  // from the first one on; so many pay

// The wheel's sectors, counter-clockwise from the pointer, as the server numbers them.
constexpr std::array kSectors = {3, 5, 4, 6, 1, 2};
constexpr bool IsJackpot(int sector) { return sector == 3 || sector == 6; }
constexpr int BasketOnWheel(int sector) { return sector == 2 || sector == 4 ? 1 : 0; }  // whose free games it brings

}  // namespace Pride
