#pragma once
// Coins on the reels, by cell, and their form in messages.

#include "gateway/play/slot_machine.h"

namespace Slot2 {
struct TPosValInfo;
struct TWheelInfo;
}  // namespace Slot2

using Coins = std::map<Cell, std::int32_t>;

Coins CoinsOn(const Slot2::TWheelInfo& wheel, bool (*isCoin)(int symbol));
Coins CoinsIn(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list);
std::vector<msg::Sub<Slot2::TPosValInfo>> ListOf(const Coins& coins);

// Lets coins land on cells without scatters and kept coins. Returns the number of coins.
//   - `oneIn`: each cell gets a coin with a chance of one in this number
//   - `wanted`: if set, this number of coins lands instead
std::size_t LandCoins(Slot2::TWheelInfo& window, const std::vector<std::int32_t>& scatters, const Coins& kept,
                      std::uint64_t oneIn, std::optional<std::size_t> wanted, std::int32_t (*coin)(Rng&), Rng& rng);
