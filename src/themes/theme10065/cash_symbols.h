#pragma once
// Coins and gems of the bonus. A double symbol shows two coins or two gems side by side, each with its worth.

#include "slot/machine/symbol_looks.h"

namespace Theme10065 {

SymbolLook CashLook(int symbol);  // the look that all coins, or all gems, share; `symbol`: kCoin or kGem
// returns one of the two pictures of a symbol with two prizes; a symbol with one prize is returned itself
Node* HalfOf(Node& symbol, int which);

}  // namespace Theme10065
