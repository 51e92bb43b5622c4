#pragma once
// What the tiger machine and its server must agree about: its features, the map's steps, the prizes of the small slot
// machine.

#include <algorithm>
#include <array>

namespace Tigers {

constexpr int kTiger = 1, kScatter = 11, kPrincess = 12, kWild = 1001, kFirstCoin = 2001, kLastCoin = 2007;
constexpr bool IsCoin(int symbol) { return symbol >= kFirstCoin && symbol <= kLastCoin; }
// She fills the first reel. Its symbols, from the top.
template <class Symbols>
bool HasPrincess(const Symbols& firstReel) {
  return !firstReel.empty() && std::ranges::count(firstReel, kPrincess) == std::ssize(firstReel);
}

enum FreeKind { Plain, OfPrincess, OfMap };
enum BonusKind { Wheel, FullPurse, SmallSlot };
enum WheelResult { Minor, Major, Grand, ThePurse, PrincessGames, FreeGames };  // the jackpots as the server counts them

// --- The map ---
constexpr int kSteps = 33, kBoards = 3, kReels = 5;  // its buildings are played on so many boards
constexpr std::array kBuildings = {3, 7, 12, 18, 25, 33};
constexpr bool IsBuilding(int step) { return std::ranges::count(kBuildings, step) != 0; }
enum WildKind { NoWilds, RandomWilds, MovingWilds, MultiplyingWilds, StayingWilds };

// --- Three alike of the small slot machine ---
struct SlotPrize {
  int symbol, worth;  // in bets, times the server's base bet
};
constexpr std::array<SlotPrize, 6> kPrizes = {
    {{25, 200'000}, {24, 300'000}, {23, 400'000}, {22, 600'000}, {21, 1'000'000}, {1009, 10'000'000}}};

}  // namespace Tigers
