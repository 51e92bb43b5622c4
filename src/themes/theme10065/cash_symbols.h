#pragma once
// Coins and gems of the bonus. A double symbol shows two coins or two gems, each with its value.

#include "slot/machine/symbol_looks.h"

namespace Theme10065 {

SymbolLook CashLook(int symbol);  // the shared look of all coins (kCoin) or all gems (kGem)
// Returns one of the two coins or gems on a double symbol. Returns other symbols unchanged.
Node* HalfOf(Node& symbol, int which);

}  // namespace Theme10065
