#pragma once
// Quick hits pay by their number. Scatters in three colours fill three meters; each colour brings something of its own
// to the free games that they open.

#include "rules/theme10057/quick_hits.h"

namespace Theme10057 {

using namespace QuickHits;

constexpr const char* kMachine = "10057";
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, kWild};
constexpr int kOthers[] = {kFirstScatter, kFirstScatter + 1, kFirstScatter + 2, kPlus};

constexpr float kTogether = 0.1F;        // seconds within which the same sound is heard only once
constexpr const char* kPlate = "Plate";  // behind a quick hit that moves

enum Board { BaseBoard, FreeBoard, TallBoard };  // TallBoard: for free games with red scatters

}  // namespace Theme10057
