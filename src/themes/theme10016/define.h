#pragma once
// Coins and pots (symbols with a jackpot) win respins. Tickets fill the meter of a board game for the whole table.

#include "rules/theme10016/dice_town.h"

namespace Theme10016 {

using namespace DiceTown;

constexpr const char* kMachine = "10016";
// Symbols 1 to kBest pay most. All coins share the picture of kCoin.
constexpr int kBest = 4, kCoin = 3001, kTicket = 2001;
constexpr int kPaying[] = {1, 2, 3, 4, 5, 6, 7, 8, 9};

enum Board { BaseBoard, RespinBoard };

}  // namespace Theme10016
