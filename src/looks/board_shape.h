#pragma once
// A board's columns and rows as text: "5x3" is even; "3-4-5-4-3" has uneven columns, centred vertically; "4+4+6+6+8"
// has uneven columns, aligned at the bottom. The board's size and position follow from this alone.

#include <optional>
#include <string_view>
#include <vector>

#include "engine/math.h"

struct BoardShape {
  std::vector<int> rows;  // number of rows in each column
  bool isStanding = false;

  static std::optional<BoardShape> From(std::string_view text);
  int Columns() const { return int(rows.size()); }
  int Rows() const;  // number of rows in the highest column
  bool IsEven() const;

  // Sizes are in units of the interface. All boards have the same lower edge; higher boards reach further up.
  int Cell() const;  // side of a cell: as large as the space allows
  Vec2 Size() const { return {float(Columns() * Cell()), float(Rows() * Cell())}; }
  static constexpr float kRim = 10;       // width of the rim around the board
  static constexpr float kFoot = -322;    // lower edge, from the screen's middle; the same as in parts/reels.layout
  static constexpr float kRoomTop = 420;  // upper limit: above it are the top bar and the jackpots
};
