#pragma once
// A mine's tunnels swallow the coins that stand in them. What is above comes down by one cell, and when that is a coin,
// it goes the same way.

#include <vector>

// 3020 and 4020 are worth 20 tenths of a bet; 21 is the first jackpot.
struct MineCoin {
  int tenths = 0, jackpot = -1;
  bool IsCoin() const { return tenths > 0 || jackpot >= 0; }
};
MineCoin MineCoinOf(int symbol);

// Takes them out of a column, and from the end of what waits above it. One after the other they come back.
std::vector<int> Swallow(std::vector<int>& above, std::vector<int>& column, int tunnelRow);
