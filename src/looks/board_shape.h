#pragma once
// The columns and rows of a machine's board, read from a text:
// - "5x3": five columns with three rows each
// - "3-4-5-4-3": columns of different heights, centred vertically
// - "4+4+6+6+8": columns of different heights that all end at the bottom

#include <optional>
#include <string_view>
#include <vector>

#include "engine/math.h"

struct BoardShape {
  std::vector<int> rows;  // number of rows in each column
  bool isStanding = false;

  static std::optional<BoardShape> From(std::string_view text);
  int Columns() const { return int(rows.size()); }
  int Rows() const;  // number of rows in the column with the most rows
  bool IsEven() const;

  // Sizes are in units of the interface. All boards have their lower edge at the same height; boards with more rows are
  // higher.
  int Cell() const;  // side length of a cell, which is as large as the space allows
  Vec2 Size() const { return {float(Columns() * Cell()), float(Rows() * Cell())}; }
  static constexpr float kRim = 10;  // width of the rim around the board
  // The board's lower edge, below the middle of the screen; parts/reels.layout has the same number.
  static constexpr float kFoot = -322;
  // The highest position of the board's upper edge. The space above is for the top bar and the jackpots.
  static constexpr float kRoomTop = 420;
};
