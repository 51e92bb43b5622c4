#pragma once
// Crackers are symbols with a coin inside. They start a bonus in which their coins stay on the board. Each colour adds:
// - purple: coins gain value
// - red: a second board
// - green: a fourth spin

#include "rules/theme10055/crackers.h"

namespace Theme10055 {

using namespace Crackers;

constexpr const char* kMachine = "10055";
constexpr int kWild = 1001, kCoin = 2000, kLights = 8, kJackpots = 4, kGrand = 3;
constexpr int kPlainSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};

enum Board { BaseBoard, BonusBoard, LowerBoard, UpperBoard };

}  // namespace Theme10055
