#pragma once
// Converts boards between grids and messages.

#include "protocol/message.h"
#include "rules/cells.h"

struct Rng;

namespace Slot2 {
struct TPosition;
struct TSlotsReelInfo;
struct TWheelInfo;
}  // namespace Slot2

Grid GridOf(const Slot2::TWheelInfo& wheel);
Slot2::TWheelInfo WheelOf(const Grid& board);
std::vector<msg::Sub<Slot2::TSlotsReelInfo>> BoardsOf(const std::vector<Grid>& boards);
Slot2::TPosition PositionOf(Cell at);
// The empty cells of a board, in random order.
std::vector<int*> OpenCells(Grid& board, Rng& rng);
