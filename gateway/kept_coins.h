#pragma once
// Coins on the reels by their places, and as messages tell of those that stay.

#include "gateway/slot_machine.h"

using Coins = std::map<Cell, std::int32_t>;

Coins CoinsOn(const Slot2::TWheelInfo& wheel, bool (*isCoin)(int symbol));
Coins CoinsIn(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list);
std::vector<msg::Sub<Slot2::TPosValInfo>> ListOf(const Coins& coins);
