#pragma once
// Crackers are symbols of three colours, each with a coin inside. They light lamps on three wheels, one for each
// colour. When a wheel wins, its crackers burst, and the coins begin a hold-and-spin. Each colour improves it: purple
// lets coins gain worth, red adds a second board, green adds a fourth spin.

#include "rules/theme10055/crackers.h"

namespace Theme10055 {

using namespace Crackers;

constexpr const char* kMachine = "10055";
constexpr int kWild = 1001, kCoin = 2000, kLights = 8, kJackpots = 4, kGrand = 3;
constexpr int kPlainSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};

enum Board { BaseBoard, BonusBoard, LowerBoard, UpperBoard };

}  // namespace Theme10055
