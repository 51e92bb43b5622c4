#pragma once
// Coins and gems of the bonus. A double symbol shows two coins or two gems side by side, each with its worth.

#include "slot/machine/symbol_looks.h"

namespace Theme10065 {

SymbolLook CashLook(int symbol);        // the look that all coins, or all gems, share; `symbol`: kCoin or kGem
Node* HalfOf(Node& symbol, int which);  // returns one half of a double symbol, or a single symbol itself

}  // namespace Theme10065
