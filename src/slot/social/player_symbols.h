#pragma once
// Symbols that show a player of a table's game: his head, what his place is worth, and whether it is himself.

#include "slot/machine/symbol_looks.h"

// `first`: the symbol of the first place.
SymbolLook PlayerLook(SymbolLook look, int first);
