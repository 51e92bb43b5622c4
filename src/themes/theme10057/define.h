#pragma once
// Scatters in three colours fill three meters. A full meter opens free games, with:
// - green: plus signs, which add spins
// - red: more rows
// - blue: more quick hits, symbols that pay by how many land

#include "rules/theme10057/quick_hits.h"

namespace Theme10057 {

using namespace QuickHits;

constexpr const char* kMachine = "10057";
constexpr int kPayingSymbols[] = {1, 2, 3, 4, 5, 6, 7, kWild};
constexpr int kOtherSymbols[] = {kFirstScatter, kFirstScatter + 1, kFirstScatter + 2, kPlus};

constexpr float kSoundInterval = 0.1F;   // seconds before the same sound may play again
constexpr const char* kPlate = "Plate";  // name of the node with the plate behind an animated symbol

enum Board { BaseBoard, FreeBoard, TallBoard };  // TallBoard: for free games with more rows

}  // namespace Theme10057
