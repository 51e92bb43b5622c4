#include "rules/theme10080/train_blocks.h"

#include <algorithm>

#include "rules/rectangles.h"

namespace TrainBlocks {

std::vector<CarBlock> BlocksOf(const Grid& board) {
  Grid left = board;
  const auto fits = [&](Cell at, Cell size) {
    return at.x + size.x <= int(board.size()) && at.y + size.y <= int(board[std::size_t(at.x)].size());
  };
  std::vector<CarBlock> blocks;
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
      const int number = left[std::size_t(x)][std::size_t(y)];
      if (number == 0) continue;
      const auto known = std::ranges::find(kShapes, number, &Shape::number);
      const Shape& shape = known != kShapes.end() && fits({x, y}, known->size) ? *known : kShapes.back();
      for (int column = x; column < x + shape.size.x; ++column)
        std::fill_n(left[std::size_t(column)].begin() + y, shape.size.y, 0);
      blocks.push_back({.at = {x, y}, .shape = shape});
    }
  return blocks;
}

Grid Joined(const Grid& filled) {
  std::array<Cell, kShapes.size()> sizes;
  std::ranges::transform(kShapes, sizes.begin(), &Shape::size);
  Grid board = filled;
  for (std::vector<int>& column : board)
    for (int& cell : column) cell = cell != 0;
  for (const auto& [at, size] : Rectangles(board, sizes))
    board[std::size_t(at.x)][std::size_t(at.y)] = std::ranges::find(kShapes, size, &Shape::size)->number;
  return board;
}

std::vector<int> TrainsFor(std::span<const CarBlock> blocks, std::span<const int> kinds) {
  std::vector<int> trains;
  std::vector<bool> isTaken(kinds.size());
  for (const CarBlock& block : blocks) {
    int& train = trains.emplace_back(-1);
    for (std::size_t i = 0; i < kinds.size() && train < 0 && block.shape.train != 0; ++i)
      if (!isTaken[i] && kinds[i] == block.shape.train) isTaken[i] = true, train = int(i);
  }
  return trains;
}

}  // namespace TrainBlocks
