#pragma once
// Cells of a board that something stays in, and as messages tell of them.

#include "gateway/play/slot_machine.h"

namespace Slot2 {
struct TPosition;
struct TWheelInfo;
}  // namespace Slot2

using Cells = std::vector<Cell>;

Cells CellsOf(const Slot2::TWheelInfo& wheel, std::int32_t symbol);  // that show it
Cells CellsIn(const std::vector<msg::Sub<Slot2::TPosition>>& list);
std::vector<msg::Sub<Slot2::TPosition>> ListOf(const Cells& cells);
void Add(Cells& to, const Cells& more);  // each once

std::int32_t& SymbolAt(Slot2::TWheelInfo& wheel, Cell at);
// So many wilds land where none has stayed yet; never on the first reel, so that each line begins with what it pays.
void LandWilds(Slot2::TWheelInfo& wheel, const Cells& kept, std::size_t count, std::int32_t wild, Chance& chance);
