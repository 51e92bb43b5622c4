#pragma once
// A line on the last reel catches the fish that are there; free games catch all of them. rules/theme10007/fishing.h
// tells which.

#include "rules/theme10007/fishing.h"

namespace Theme10007 {

constexpr const char* kMachine = "10007";
constexpr int kPlainSymbols = 10, kWild = 1001;

enum Board { BaseBoard, FreeBoard };

void Play(const std::string& sound);

}  // namespace Theme10007
