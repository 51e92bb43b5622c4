#pragma once
// Wilds fill a big drum. When the drum is full, the player picks coins to win a jackpot. Scatters bring free games: few
// spins on high reels, or many on low ones.

#include "rules/theme10056/drum_parade.h"

namespace Theme10056 {

using namespace DrumParade;

constexpr const char* kMachine = "10056";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 30, 31, 32, 1001, 1002};

enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10056
