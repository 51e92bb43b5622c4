#pragma once
// Three genies collect their symbols. When their lamps break, a hold-and-spin starts, and the genies act on its coins,
// by the rules in rules/theme10068/genies.h.

namespace Theme10068 {

constexpr const char* kMachine = "10068";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 3000, kLights = 8;

enum Board { BaseBoard, LowBoard, HighBoard };  // the middle genie opens the high board

}  // namespace Theme10068
