#pragma once
// A pick game. Tiles bring coins, more picks, multipliers for the whole win, or a wheel.

#include <span>

namespace DiamondRush {

constexpr int kTiles = 20, kPicks = 3, kWheel = 2011;

enum Kind { MorePicks, Wheel, Times, Coins };
constexpr Kind KindOf(int id) { return id > 3000 ? Coins : id == kWheel ? Wheel : id > 10 ? Times : MorePicks; }

struct State {
  int picks = kPicks;  // number of picks left
  int times = 0;       // sum of all multipliers for the win, in tenths; 0: none
  int wheels = 0;
  bool operator==(const State&) const = default;
};
State StateAfter(std::span<const int> opened);

}  // namespace DiamondRush
