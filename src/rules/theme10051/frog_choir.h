#pragma once
// The machine has four frogs. The more a frog has eaten, the better its feature:
// - Blue: more free spins
// - Gold: higher jackpots
// - Red: a higher multiplier for wilds
// - White: better prizes on a wheel

#include <array>

namespace FrogChoir {

enum Frog { Blue, Gold, Red, White, kFrogs };
using Frogs = unsigned;  // a set of frogs, with one bit for each
constexpr Frogs BitOf(int frog) { return 1U << frog; }

// Values before the frogs have eaten anything:
// - kFirstSpins: number of free spins
// - kFirstTenths: the jackpots, in tenths of their lowest amounts
// - kFirstTimes: the wilds' multiplier
constexpr int kFirstSpins = 9, kFirstTenths = 10, kFirstTimes = 2;
// The sectors of the white frog's wheel, before the frog has eaten anything:
// - up to 30: coins, as a multiple of the bet
// - 1001 to 1003: free games
// - 2001 and 2002: the jackpots GRAND and MEGA
constexpr std::array kFirstWheel = {1001, 1002, 5,    1003, 1001, 2001, 1002, 10,   1003, 1001,
                                    15,   1002, 1003, 20,   1001, 2002, 1002, 1003, 30,   1001};
constexpr int kRaisedJackpots = 4;  // the gold frog can raise the four lowest jackpots
// Number of equal symbols that win each jackpot, from MINI to MEGA.
constexpr std::array kMarks = {2, 2, 3, 4, 5, 6};

// Numbers of the items: 1 to 8 are food for the frogs, and jackpot symbols begin with 11.
constexpr int kFeedsWhite = 8, kFirstMark = 11;
// Returns the frogs that can eat this item.
constexpr Frogs FedBy(int item) {
  constexpr Frogs kFed[] = {0, 0b0001, 0b0010, 0b0100, 0b0011, 0b0101, 0b0110, 0b0111, 0b1000};
  return item >= 0 && item <= kFeedsWhite ? kFed[item] : 0;
}

// Returns how large a frog is shown, from 0 to 3. `value`: what its feature has reached, such as the number of free
// spins.
constexpr int LevelOf(Frog frog, int value) {
  constexpr int kLevelValues[kFrogs][3] = {{10, 12, 15}, {45, 55, 65}, {3, 4, 5}, {1, 3, 4}};
  int level = 0;
  for (const int from : kLevelValues[frog]) level += value >= from;
  return level;
}

// What a sector of the white frog's wheel brings.
enum class Sector { None, Coins, FreeGame, Jackpot };
constexpr int kLastCoins = 999, kFirstFreeGame = 1001, kGrandSector = 2001, kMegaSector = 2002, kGrand = 4, kMega = 5;
constexpr Sector KindOf(int sector) {
  if (sector <= 0) return Sector::None;
  if (sector <= kLastCoins) return Sector::Coins;
  return sector == kGrandSector || sector == kMegaSector ? Sector::Jackpot : Sector::FreeGame;
}
constexpr int DegreesOf(int sector) {
  constexpr int kDegrees[] = {0, 10, 20, 25};
  return kDegrees[int(KindOf(sector))];
}
constexpr Frogs FrogsOn(int sector) { return FedBy(sector - kFirstFreeGame + 1); }
constexpr int SectorWith(Frogs frogs) {
  int sector = kFirstFreeGame;
  while (FrogsOn(sector) != frogs && FrogsOn(sector) != 0) ++sector;
  return sector;
}

// A result of the free games' wheel above this number brings more spins: 103 brings three.
constexpr int kMoreSpins = 100;

}  // namespace FrogChoir
