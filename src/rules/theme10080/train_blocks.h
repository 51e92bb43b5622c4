#pragma once
// The bonus of machine 10080: train cars land on a board, and adjacent cars join into rectangular blocks, which pay.

#include <array>
#include <span>

#include "rules/cells.h"

namespace TrainBlocks {

struct Shape {
  Cell size;
  int number = 0;  // the server's ID of this shape
  int train = 0;   // the kind of train that collects the block; 0: none
};
// All shapes of blocks that adjacent train cars can form. If several shapes fit, the first one is used.
constexpr std::array<Shape, 15> kShapes = {{{{7, 3}, 21, 4},
                                            {{6, 3}, 18, 4},
                                            {{5, 3}, 15, 4},
                                            {{7, 2}, 14, 4},
                                            {{4, 3}, 12, 4},
                                            {{6, 2}, 11, 4},
                                            {{5, 2}, 10, 3},
                                            {{3, 3}, 9, 3},
                                            {{4, 2}, 8, 2},
                                            {{2, 3}, 6, 2},
                                            {{3, 2}, 5, 2},
                                            {{2, 2}, 4, 1},
                                            {{1, 3}, 3, 0},
                                            {{1, 2}, 2, 0},
                                            {{1, 1}, 1, 0}}};

struct CarBlock {
  Cell at;
  Shape shape;
  int Bets() const {
    return shape.train == 0 ? shape.size.y : 0;
  }  // what a small block pays; 0 for blocks with a train
};
std::vector<CarBlock> BlocksOf(const Grid& board);  // returns the blocks column by column, from the top of each column
// Joins adjacent cars into blocks. The upper left cell of each block gets the block's number (Shape::number). `filled`:
// 0 for each cell without a car.
Grid Joined(const Grid& filled);

// Returns the train that collects each block, as an index in `kinds`; -1: none. A train collects one block. `kinds`:
// the kind of each train.
std::vector<int> TrainsFor(std::span<const CarBlock> blocks, std::span<const int> kinds);

// Returns the jackpot in a train's car, or -1 if the car carries coins. `load` is then the coins' worth in tenths of
// the bet.
constexpr int JackpotOf(int load) { return load > 1000 ? load - 1001 : -1; }

// The bonus has one board or two, each with five columns or seven. The server lists the upper board's columns first.
struct Boards {
  int columns = 5, boards = 1;
  static constexpr Boards Of(int kind) { return {.columns = kind > 2 ? 7 : 5, .boards = kind % 2 == 0 ? 2 : 1}; }
};
constexpr int kSpins = 5, kRows = 3;

constexpr int kScatter = 20, kBonus = 21, kMore = 22, kTwo = 23, kCar = 24, kWild = 1001, kLamps = 7;
constexpr bool IsBonus(int symbol) { return symbol >= kBonus && symbol <= kCar; }

}  // namespace TrainBlocks
