#include "looks/board_shape.h"

#include <charconv>

std::optional<BoardShape> BoardShape::From(std::string_view text) {
  constexpr int kMaxCells = 20;
  BoardShape shape;
  bool isEven = false;
  for (const char *at = text.data(), *const end = at + text.size(); at < end;) {
    int number = 0;
    const auto [next, error] = std::from_chars(at, end, number);
    if (error != std::errc() || number < 1 || number > kMaxCells) return {};
    shape.rows.push_back(number);
    if (next == end) break;
    if ((*next != 'x' && *next != '-' && *next != '+') || next + 1 == end) return {};
    isEven |= *next == 'x';
    shape.isStanding |= *next == '+';
    at = next + 1;
  }
  if (shape.rows.size() < 2 || (isEven && shape.rows.size() != 2)) return {};
  if (isEven) shape.rows.assign(std::size_t(shape.rows[0]), shape.rows[1]);
  return shape;
}

int BoardShape::Rows() const { return *std::ranges::max_element(rows); }
bool BoardShape::IsEven() const { return *std::ranges::min_element(rows) == Rows(); }

int BoardShape::Cell() const {
  constexpr int kWidth = 700, kMaxHeight = int(kRoomTop - kFoot), kMaxCellSize = 190;
  return std::min({kWidth / Columns(), kMaxHeight / Rows(), kMaxCellSize});
}
