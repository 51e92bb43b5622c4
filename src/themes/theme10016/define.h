#pragma once
// Coins and pots stay for a hold-and-spin. When the first reels are full of one symbol, one picture covers them.
// Tickets fill the meter of a board game for the whole table.

#include "rules/theme10016/dice_town.h"

namespace Theme10016 {

using namespace DiceTown;

constexpr const char* kMachine = "10016";
constexpr int kBest = 4, kCoin = 3001, kTicket = 2001;  // the best symbols are the first ones; all coins share a look
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9};

enum Board { BaseBoard, RespinBoard };

}  // namespace Theme10016
