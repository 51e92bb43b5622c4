#pragma once
// Three genies live in lamps. When lamps break, a bonus starts in which their genies improve the coins.

namespace Theme10068 {

constexpr const char* kMachine = "10068";
constexpr int kSymbols = 11, kWild = 1001, kCoin = 3000, kLights = 8;
constexpr float kBurstTime = 0.133F;  // seconds from the sound of a breaking lamp until its genie is there

// HighBoard has three more rows than LowBoard.
enum Board { BaseBoard, LowBoard, HighBoard };

}  // namespace Theme10068
