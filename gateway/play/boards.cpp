#include "gateway/play/boards.h"

#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

Grid GridOf(const TWheelInfo& wheel) {
  Grid board;
  for (const auto& reel : wheel.reels) board.push_back(reel->symbols);
  return board;
}

TWheelInfo WheelOf(const Grid& board) {
  TWheelInfo wheel;
  for (const std::vector<int>& column : board) wheel.reels.push_back(TReelInfo{.symbols = column});
  return wheel;
}

std::vector<msg::Sub<TSlotsReelInfo>> BoardsOf(const std::vector<Grid>& boards) {
  std::vector<msg::Sub<TSlotsReelInfo>> all;
  for (const Grid& board : boards) all.push_back(TSlotsReelInfo{.wheel = WheelOf(board)});
  return all;
}

TPosition PositionOf(Cell at) { return {.x = at.x, .y = at.y}; }

std::vector<int*> OpenCells(Grid& board, Rng& rng) {
  std::vector<int*> open;
  for (std::vector<int>& column : board)
    for (int& cell : column)
      if (cell == 0) open.push_back(&cell);
  std::ranges::shuffle(open, rng);
  return open;
}
