#pragma once
// The places of boards follow from their columns and rows alone: "5x3", or "3-4-5-4-3" for uneven
// columns in the middle, "4+4+6+6+8" for those that stand on the lower edge.

#include <optional>
#include <string_view>
#include <vector>

#include "engine/math.h"

struct BoardShape {
  std::vector<int> rows;  // of each column
  bool isStanding = false;

  static std::optional<BoardShape> From(std::string_view text);
  int Columns() const { return int(rows.size()); }
  int Rows() const;  // of the highest column
  bool IsEven() const;

  // In units. All boards end at the same height, so that higher ones reach further up.
  int Cell() const;  // as large as there is room for
  Vec2 Size() const { return {float(Columns() * Cell()), float(Rows() * Cell())}; }
  static constexpr float kRim = 10;       // around it
  static constexpr float kFoot = -322;    // from the screen's middle; parts/reels.layout says the same
  static constexpr float kRoomTop = 420;  // above that lie the bar and the jackpots
};
