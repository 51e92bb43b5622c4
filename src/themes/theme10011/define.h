#pragma once
// Scatters are three cells tall, and win free spins. A first reel full of bonus symbols wins respins.

#include "rules/theme10011/thunder.h"

namespace Theme10011 {

using namespace Thunder;

constexpr const char* kMachine = "10011";
constexpr int kWild = 1001, kBlank = 20, kCell = 92;  // kBlank: a cell that a taller symbol covers
constexpr float kWheelSpeed = 2070;                   // top speed of rolling strips, in units per second
constexpr int kPaying[] = {0, 1, 2, 3, 4, 5, 6, 7, 8};

enum Board { BaseBoard, FreeBoard, RespinBoard };

}  // namespace Theme10011
