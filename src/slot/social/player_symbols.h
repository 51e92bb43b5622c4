#pragma once
// Symbols that show a player of a table-wide game: the picture, the worth of the place, and a mark for this player.

#include "slot/machine/symbol_looks.h"

// `first`: the symbol of the first place.
SymbolLook PlayerLook(SymbolLook look, int first);
