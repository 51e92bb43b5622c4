#pragma once
// A pick of many. Some of what comes up brings more picks, some multiplies all that was won, some opens a wheel. The
// server plays it to know what it pays, the game to show it.

#include <span>

namespace DiamondRush {

constexpr int kTiles = 20, kPicks = 3, kWheel = 2011;

enum Kind { MorePicks, Wheel, Times, Coins };
constexpr Kind KindOf(int id) { return id > 3000 ? Coins : id == kWheel ? Wheel : id > 10 ? Times : MorePicks; }

struct State {
  int picks = kPicks;  // that are left
  int times = 0;       // of the wins, in tenths; all multipliers together, and 0 without any
  int wheels = 0;
  bool operator==(const State&) const = default;
};
State StateAfter(std::span<const int> opened);

}  // namespace DiamondRush
