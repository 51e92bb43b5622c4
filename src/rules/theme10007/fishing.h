#pragma once
// A machine with fish on the reels. The fish are caught if the last reel shows a fishing line, and always in free
// games.

#include <span>

#include "rules/cells.h"

namespace Fishing {

constexpr int kReels = 5, kRows = 4, kLineReel = kReels - 1;

constexpr int kFirstCoinFish = 2001, kLastCoinFish = 2008;
constexpr int kFirstFreeFish = 2009, kLastFreeFish = 2012;
constexpr int kFirstJackpot = 2013, kJackpots = 4;
// Parts of the fishing line:
// - kLine: a part without the hook
// - kHookBelow: the lower end, with the hook
// - kHookAbove: the upper end, with the hook
constexpr int kLine = 2017, kHookBelow = 1003, kHookAbove = 1004;
constexpr int kFirstCredit = 2018, kLastCredit = 2022;

constexpr bool IsCoinFish(int symbol) { return symbol >= kFirstCoinFish && symbol <= kLastCoinFish; }
constexpr bool IsFreeFish(int symbol) { return symbol >= kFirstFreeFish && symbol <= kLastFreeFish; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol < kFirstJackpot + kJackpots; }
constexpr bool IsFish(int symbol) { return symbol >= kFirstCoinFish && symbol < kFirstJackpot + kJackpots; }
constexpr bool IsLine(int symbol) { return symbol == kLine || symbol == kHookBelow || symbol == kHookAbove; }
constexpr bool IsCredit(int symbol) { return symbol >= kFirstCredit && symbol <= kLastCredit; }
constexpr int FreeGamesOf(int fish) {
  return fish >= kFirstFreeFish && fish < kLastFreeFish ? 6 + (fish - kFirstFreeFish) * 2 : 0;
}

// A fishing line covers several cells of a reel. Returns the reel with a hook at the line's end.
std::vector<int> WithHook(std::vector<int> reel);

struct Fish {
  Cell at;
  int symbol = 0;
  bool operator==(const Fish&) const = default;
};
// All fish, in the order in which they are caught: first those with coins, then jackpots, then free games.
std::vector<Fish> FishOn(std::span<const std::vector<int>> reels);

}  // namespace Fishing
