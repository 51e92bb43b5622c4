#include "rules/theme10029/gems.h"

#include <map>

std::int64_t GemPay(std::int64_t bet, int gem, std::size_t count) {
  constexpr int kTenths[] = {1, 2, 3, 5};  // what each gem of a group pays, in tenths of the bet, by colour
  if (gem < kFirstGem || gem > kLastGem) return 0;
  return bet * std::int64_t(count) * kTenths[gem - kFirstGem] / 10;
}

std::vector<std::vector<Cell>> GemGroups(const Grid& board) {
  std::vector<std::vector<Cell>> groups;
  std::set<Cell> seen;
  const auto at = [&](Cell cell) {
    const bool isThere =
        cell.x >= 0 && cell.y >= 0 && cell.x < int(board.size()) && cell.y < int(board[std::size_t(cell.x)].size());
    return isThere ? board[std::size_t(cell.x)][std::size_t(cell.y)] : 0;
  };
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int gem = at({x, y});
      if (gem < kFirstGem || gem > kLastGem || !seen.insert({x, y}).second) continue;
      std::vector<Cell> group = {{x, y}};
      for (std::size_t i = 0; i < group.size(); ++i) {
        const Cell here = group[i];
        for (const Cell next :
             {Cell{here.x - 1, here.y}, {here.x + 1, here.y}, {here.x, here.y - 1}, {here.x, here.y + 1}})
          if (at(next) == gem && seen.insert(next).second) group.push_back(next);
      }
      if (group.size() >= kMinGroupSize) groups.push_back(std::move(group));
    }
  return groups;
}

std::vector<Side> SidesOf(const std::vector<Cell>& group) {
  std::vector<Side> sides;
  for (const Cell cell : group) {
    const int x = 2 * cell.x, y = 2 * cell.y;
    for (const Cell at : {Cell{x + 1, y}, {x + 1, y + 2}, {x, y + 1}, {x + 2, y + 1}})
      if (const auto known = std::ranges::find(sides, at, &Side::at); known != sides.end())
        known->isInner = true;
      else
        sides.push_back({at});
  }
  return sides;
}

Cell MiddleOf(const std::vector<Cell>& group) {
  double x = 0, y = 0;
  for (const Cell cell : group) x += cell.x / double(group.size()), y += cell.y / double(group.size());
  return *std::ranges::min_element(
      group, {}, [=](Cell cell) { return (cell.x - x) * (cell.x - x) + (cell.y - y) * (cell.y - y); });
}
