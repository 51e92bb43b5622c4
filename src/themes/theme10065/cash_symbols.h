#pragma once
// Coins and gems of the bonus. One cell may hold two of them, side by side, each with what it is worth.

#include "slot/machine/symbol_looks.h"

namespace Theme10065 {

SymbolLook CashLook(int symbol);        // kCoin or kGem: all others of its kind look like it
Node* HalfOf(Node& symbol, int which);  // the symbol itself when it holds one thing

}  // namespace Theme10065
