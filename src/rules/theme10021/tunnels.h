#pragma once
// Tunnels swallow coins. The symbols above fall down, and further coins are swallowed, too.

#include <vector>

// A coin on the reels, by its symbol:
// - 3020: worth 20 tenths of a bet
// - 4020: the same, with a larger picture
// - 21 to 25: a jackpot
struct MineCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
MineCoin MineCoinOf(int symbol);

// Removes the coins that the tunnel swallows, and returns them in order. `above`: symbols above the column; the last
// one falls first.
std::vector<int> Swallow(std::vector<int>& above, std::vector<int>& column, int tunnelRow);
