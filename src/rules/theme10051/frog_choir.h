#pragma once
// The machine has four frogs, which eat food from bubbles on the reels. The more a frog has eaten, the better its
// feature. Blue: more free spins. Gold: higher jackpots. Red: a higher multiplier for wilds. White: better sectors on a
// wheel. The gateway counts by these rules, and the game needs them to show the frogs' progress.

#include <array>

namespace FrogChoir {

enum Frog { Blue, Gold, Red, White, kFrogs };
using Frogs = unsigned;  // a set of frogs, with one bit for each
constexpr Frogs BitOf(int frog) { return 1U << frog; }

// Values of the features before their frogs have eaten anything. Blue: number of free spins. Gold: the jackpots, in
// tenths of their lowest amounts. Red: the wilds' multiplier.
constexpr int kFirstSpins = 9, kFirstTenths = 10, kFirstTimes = 2;
// The sectors of the white frog's wheel before the frog has eaten anything. Up to 30: coins, as a multiple of the bet.
// From 1001 on: free games with one or more frogs, see `FrogsOn`. 2001 and 2002: GRAND and MEGA.
constexpr std::array kFirstWheel = {1001, 1002, 5,    1003, 1001, 2001, 1002, 10,   1003, 1001,
                                    15,   1002, 1003, 20,   1001, 2002, 1002, 1003, 30,   1001};
constexpr int kRaisedJackpots = 4;  // each time that the gold frog eats, the four lowest jackpots may rise
// In free games, bubbles may contain jackpot symbols. This number of equal ones wins the jackpot, from MINI to MEGA.
constexpr std::array kMarks = {2, 2, 3, 4, 5, 6};

// Returns the frogs that can eat this item. Items are what bubbles on the reels contain. 1 to 7: food for one or more
// of the blue, gold and red frogs. kFeedsWhite: food for the white frog. From kFirstMark on: jackpot symbols, which no
// frog eats.
constexpr int kFeedsWhite = 8, kFirstMark = 11;
constexpr Frogs FedBy(int item) {
  constexpr Frogs kFed[] = {0, 0b0001, 0b0010, 0b0100, 0b0011, 0b0101, 0b0110, 0b0111, 0b1000};
  return item >= 0 && item <= kFeedsWhite ? kFed[item] : 0;
}

// Returns how large a frog is shown, from 0 to 3. `value`: what its feature has reached. Blue: number of free spins.
// Gold: sum of all jackpots' tenths. Red: the multiplier. White: number of improved sectors.
constexpr int LevelOf(Frog frog, int value) {
  constexpr int kLevelValues[kFrogs][3] = {{10, 12, 15}, {45, 55, 65}, {3, 4, 5}, {1, 3, 4}};
  int level = 0;
  for (const int from : kLevelValues[frog]) level += value >= from;
  return level;
}

// What a sector of the white frog's wheel brings: coins (the sector's number times the bet), a jackpot, or free games
// with frogs.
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

// The free games have a wheel, too. Its results are the number of a frog, from 1 on, or kMoreSpins + a number of
// additional spins.
constexpr int kMoreSpins = 100;

}  // namespace FrogChoir
