#pragma once
// Coins and gems of the bonus. One cell may hold two of them, side by side, each with what it is worth.

#include "slot/machine/symbol_looks.h"

namespace Theme10065 {

SymbolLook CashLook(int symbol);        // `symbol`: kCoin or kGem; for all symbols of that kind
Node* HalfOf(Node& symbol, int which);  // one of two things in a cell; the symbol itself, if there is only one

}  // namespace Theme10065
