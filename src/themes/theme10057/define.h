#pragma once
// Quick hits are symbols that pay by how many of them land. Scatters in three colours fill three meters. A full meter
// opens free games. A green meter adds plus signs to them, which bring more spins, a red one adds rows, and a blue one
// adds quick hits.

#include "rules/theme10057/quick_hits.h"

namespace Theme10057 {

using namespace QuickHits;

constexpr const char* kMachine = "10057";
constexpr int kPayingSymbols[] = {1, 2, 3, 4, 5, 6, 7, kWild};
constexpr int kOtherSymbols[] = {kFirstScatter, kFirstScatter + 1, kFirstScatter + 2, kPlus};

constexpr float kSoundInterval = 0.1F;   // seconds within which the same sound is heard only once
constexpr const char* kPlate = "Plate";  // name of the plate behind an animated quick hit

enum Board { BaseBoard, FreeBoard, TallBoard };  // TallBoard: for free games with red scatters

}  // namespace Theme10057
