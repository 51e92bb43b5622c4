#pragma once
// A line on the last reel catches fish, and free games catch all fish: rules/theme10007/fishing.h says how.

#include "rules/theme10007/fishing.h"

namespace Theme10007 {

constexpr const char* kMachine = "10007";
constexpr int kPlainSymbols = 10, kWild = 1001;

enum Board { BaseBoard, FreeBoard };

void Play(const std::string& sound);

}  // namespace Theme10007
