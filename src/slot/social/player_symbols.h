#pragma once
// Symbols that show the players of a table-wide game, with their pictures and coins.

#include "slot/machine/symbol_looks.h"

// Adds a player's picture to `look`. `first`: symbol number of the first player; the next numbers are the next players.
SymbolLook PlayerLook(SymbolLook look, int first);
