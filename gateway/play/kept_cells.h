#pragma once
// Cells with sticky symbols, and their form in messages.

#include "gateway/play/slot_machine.h"

namespace Slot2 {
struct TPosition;
struct TWheelInfo;
}  // namespace Slot2

using Cells = std::vector<Cell>;

Cells CellsOf(const Slot2::TWheelInfo& wheel, std::int32_t symbol);  // the cells with that symbol
Cells CellsIn(const std::vector<msg::Sub<Slot2::TPosition>>& list);
std::vector<msg::Sub<Slot2::TPosition>> ListOf(const Cells& cells);
void Add(Cells& to, const Cells& more);  // adds cells without duplicates

std::int32_t& SymbolAt(Slot2::TWheelInfo& wheel, Cell at);
// Puts `count` wilds on cells that aren't in `kept`, but none on the first reel.
void LandWilds(Slot2::TWheelInfo& wheel, const Cells& kept, std::size_t count, std::int32_t wild, Rng& rng);
