#pragma once
// Three genies live in lamps, which collect the genies' symbols. When lamps break, a hold-and-spin starts, in which
// their genies improve the coins. The rules are in rules/theme10068/genies.h.

namespace Theme10068 {

constexpr const char* kMachine = "10068";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 3000, kLights = 8;

// HighBoard: the bonus's board with three more rows, while the middle genie takes part
enum Board { BaseBoard, LowBoard, HighBoard };

}  // namespace Theme10068
