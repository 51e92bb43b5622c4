#pragma once
// What a board stops on, whichever message it came with.

#include <vector>

#include "protocol/message.h"
#include "rules/cells.h"

namespace Slot2 {
struct TSlotsReelInfo;
struct TWheelInfo;
struct TWinLines;
struct TWinWays;
}  // namespace Slot2

struct BaseLineWinConfig;

// The boards of a feature, as its message lists them.
std::vector<Grid> GridsOf(const std::vector<msg::Sub<Slot2::TSlotsReelInfo>>& boards);

struct WinLinesPos {
  int lineId = 0;  // -1: the cells of all wins
  std::vector<Cell> pos;
};

struct CommonSpinResult {
  msg::Sub<Slot2::TWheelInfo> Wheel, UpWheel, DownWheel;  // the visible rows, and the hidden ones above and below
  std::vector<WinLinesPos> WinLines;
  std::vector<msg::Sub<Slot2::TWinWays>> WinWays;

  // The cells of the server's lines. A line that the table of lines doesn't have, or cells outside the board, are left
  // out with a log line.
  void AddWinLinesPos(const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                      const std::vector<BaseLineWinConfig>& lineWinConfigs, int rowOffset);
};
