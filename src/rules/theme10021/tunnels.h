#pragma once
// Tunnels swallow the coins in their cells. The symbols above fall by one cell, and if the next one is a coin, it is
// swallowed, too.

#include <vector>

// A coin on the reels. Its symbol's number contains its worth: 3020 and 4020 are both worth 20 tenths of a bet, but
// 4020 has a larger picture. 21 to 25 are the jackpots.
struct MineCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
MineCoin MineCoinOf(int symbol);

// Removes the coins that the tunnel swallows, and returns them in order. `above`: symbols above the column; the last
// one falls first.
std::vector<int> Swallow(std::vector<int>& above, std::vector<int>& column, int tunnelRow);
