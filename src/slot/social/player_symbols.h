#pragma once
// Symbols that stand for the players of a table-wide game. Each shows a player's picture and the coins that the
// player's place is worth. This player's own symbol also has a frame.

#include "slot/machine/symbol_looks.h"

// Adds a player's picture to `look`. `first`: number of the symbol for the first player in the server's list; the next
// numbers are for the other players.
SymbolLook PlayerLook(SymbolLook look, int first);
