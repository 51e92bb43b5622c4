#pragma once
// Coins fly from their cells into a total, one after the other. A jackpot among them is told first.

#include "slot/machine/flights.h"

struct CoinPayment {
  std::string machine;  // "10032"
  Ref<Node> to;
  float each = 0.5F;                   // seconds
  std::function<Node*(Cell at)> coin;  // what flies is its copy
  const char *flies = "bonus_fly", *arrives = "coin_result";  // the machine's sounds
};
Task<> ShowPrize(CoinPayment payment, Prize prize);

// The bottom bar's total; of no machine, none.
Node* TotalOfBar();
