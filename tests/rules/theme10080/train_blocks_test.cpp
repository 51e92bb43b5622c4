#include "rules/theme10080/train_blocks.h"

#include <gtest/gtest.h>

using namespace TrainBlocks;

namespace {

struct Seen {
  Cell at, size;
  int train = 0;
  bool operator==(const Seen&) const = default;
};
void PrintTo(const Seen& seen, std::ostream* out) {
  *out << seen.size.x << 'x' << seen.size.y << " at " << seen.at.x << ' ' << seen.at.y << ", train " << seen.train;
}
std::vector<Seen> SeenOn(const Grid& board) {
  std::vector<Seen> all;
  for (const CarBlock& block : BlocksOf(board)) all.push_back({block.at, block.shape.size, block.shape.train});
  return all;
}

TEST(TrainBlocks_10080, AreWhatTheirFirstCellSays) {
  const std::vector<int> none(3);
  const struct {
    Grid board;
    std::vector<Seen> blocks;
  } rows[] = {
      {{{0, 2, 7}, none}, {{{0, 1}, {1, 2}, 0}}},
      {{none, {0, 4, 7}, {0, 7, 7}}, {{{1, 1}, {2, 2}, 1}}},
      // Each inner list is a column. 11 stands for a block of six columns and two rows, which begins at this cell.
      {{{11, 1, 1}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}, none},
       {{{0, 0}, {6, 2}, 4}, {{0, 2}, {1, 1}, 0}}},
      {{{5, 7, 0}, {7, 7, 0}, {7, 7, 1}}, {{{0, 0}, {3, 2}, 2}, {{2, 2}, {1, 1}, 0}}},
      // Symbol 4 stands for a block that doesn't fit here, and 99 is unknown. Both count as single cells.
      {{{0, 0, 4}, {99, 0, 0}}, {{{0, 2}, {1, 1}, 0}, {{1, 0}, {1, 1}, 0}}},
  };
  for (const auto& row : rows) EXPECT_EQ(SeenOn(row.board), row.blocks);
}

TEST(TrainBlocks_10080, TheLargestJoinFirst) {
  const Grid filled = {{1, 1, 0}, {1, 1, 0}, {1, 1, 1}, {0, 0, 1}};
  EXPECT_EQ(SeenOn(Joined(filled)), (std::vector<Seen>{{{0, 0}, {3, 2}, 2}, {{2, 2}, {1, 1}, 0}, {{3, 2}, {1, 1}, 0}}));
}

TEST(TrainBlocks_10080, EachGetsTheNextTrainOfItsKind) {
  const auto blocks = BlocksOf({{4, 1, 0}, {1, 1, 1}, {9, 1, 1}, {1, 1, 1}, {1, 1, 1}, {4, 1, 0}, {1, 1, 0}});
  EXPECT_EQ(TrainsFor(blocks, std::vector{3, 1, 2, 1}), (std::vector{1, -1, 0, 3}));
  // The server has sent fewer trains than there are blocks.
  EXPECT_EQ(TrainsFor(blocks, std::vector{1}), (std::vector{0, -1, -1, -1}));
}

}  // namespace
