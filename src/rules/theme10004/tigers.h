#pragma once
// Rules that the tiger machine and its server share: its features, the steps of the map, and the prizes of the small
// slot machine.

#include <algorithm>
#include <array>

namespace Tigers {

constexpr int kTiger = 1, kScatter = 11, kPrincess = 12, kWild = 1001, kFirstCoin = 2001, kLastCoin = 2007;
constexpr bool IsCoin(int symbol) { return symbol >= kFirstCoin && symbol <= kLastCoin; }
// True if the princess fills the first reel.
template <class Symbols>
bool HasPrincess(const Symbols& firstReel) {
  return !firstReel.empty() && std::ranges::count(firstReel, kPrincess) == std::ssize(firstReel);
}

enum FreeKind { Plain, OfPrincess, OfMap };
enum BonusKind { Wheel, FullPurse, SmallSlot };
// The wheel's results, in the server's order.
enum WheelResult { Minor, Major, Grand, ThePurse, PrincessGames, PlainGames };

// --- The map ---

// kBoards: the map's free games are played on three boards at the same time
constexpr int kSteps = 33, kBoards = 3, kReels = 5;
constexpr std::array kBuildings = {3, 7, 12, 18, 25, 33};
constexpr bool IsBuilding(int step) { return std::ranges::count(kBuildings, step) != 0; }
enum WildKind { NoWilds, RandomWilds, MovingWilds, MultiplyingWilds, StayingWilds };

// --- The small slot machine ---
constexpr int kSmallReels = 3, kBell = 23;
struct SlotPrize {
  int row, worth;    // `row`: the server's ID of this prize. `worth`: coins won at the lowest bet.
  int outer, inner;  // winning symbols: `outer` on the first and the last reel, `inner` on the middle one
};
constexpr std::array<SlotPrize, 8> kPrizes = {{{27, 100'000, 24, 25},
                                               {25, 200'000, 25, 25},
                                               {24, 300'000, 24, 24},
                                               {26, 300'000, 22, 21},
                                               {kBell, 400'000, kBell, kBell},
                                               {22, 600'000, 22, 22},
                                               {21, 1'000'000, 21, 21},
                                               {1009, 10'000'000, 1010, 1010}}};

}  // namespace Tigers
