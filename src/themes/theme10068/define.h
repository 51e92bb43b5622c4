#pragma once
// Three genies collect what lands for them. When their lamps break, coins stay on the board, and the genies act on
// them: rules/theme10068/genies.h says how.

namespace Theme10068 {

constexpr const char* kMachine = "10068";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 3000, kLights = 8;

enum Board { BaseBoard, LowBoard, HighBoard };  // the middle genie opens the higher one

}  // namespace Theme10068
