#pragma once
// A parade of drums. Wilds fill the big drum, until it opens a pick of jackpots. Rosettes, the scatter symbols, bring
// free games: the player chooses between few spins on high reels and many on low reels.

#include "rules/theme10056/drum_parade.h"

namespace Theme10056 {

using namespace DrumParade;

constexpr const char* kMachine = "10056";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 30, 31, 32, 1001, 1002};

enum Board { BaseBoard, FreeBoard };

}  // namespace Theme10056
