#pragma once
// A fishing game. The rules are in rules/theme10007/fishing.h.

#include "rules/theme10007/fishing.h"

namespace Theme10007 {

constexpr const char* kMachine = "10007";
constexpr int kPlainSymbols = 10, kWild = 1001;

enum Board { BaseBoard, FreeBoard };

void Play(const std::string& sound);

}  // namespace Theme10007
