#pragma once
// The result of a spin, as a board shows it.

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

// Reads the boards of a feature from its message. Returns none if the boards have different sizes.
std::vector<Grid> GridsOf(const std::vector<msg::Sub<Slot2::TSlotsReelInfo>>& boards);

struct WinLinesPos {
  int lineId = 0;  // number of the payline; -1: the cells of all wins
  std::vector<Cell> pos;
};

struct CommonSpinResult {
  msg::Sub<Slot2::TWheelInfo> Wheel, UpWheel, DownWheel;  // the visible rows, and the hidden ones above and below
  std::vector<WinLinesPos> WinLines;
  std::vector<msg::Sub<Slot2::TWinWays>> WinWays;

  // Adds the cells of the server's winning paylines.
  void AddWinLinesPos(const std::vector<msg::Sub<Slot2::TWinLines>>& winLines,
                      const std::vector<BaseLineWinConfig>& lineWinConfigs, int rowOffset);
};
