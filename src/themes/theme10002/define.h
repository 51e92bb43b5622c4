#pragma once
// The machine has 50 paylines. Wilds fill a basket, and a full basket moves the player one step through the woods.

#include "rules/theme10002/redcap.h"

namespace Theme10002 {

using namespace Redcap;

constexpr const char* kMachine = "10002";
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10002
