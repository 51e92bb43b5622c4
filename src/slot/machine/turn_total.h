#pragma once
// The turn's win in the bottom bar. A machine adds it in parts, in any order, but never more than the server's total.
// After re-entry, it includes everything that was shown before.

#include <cstdint>

namespace TurnTotal {

std::int64_t Outstanding();  // won in the last reply, but not in the bar yet
// Adds a coin, a jackpot or a bonus to the turn's win, but at most Outstanding(). The bar counts up to the new total in
// `seconds`, without a sound.
void AddPart(std::int64_t coins, bool rolls = true, float seconds = 0.6F);
// Adds the win of paylines. The bar counts it up with a sound.
void JoinSmallWin(std::int64_t coins, float seconds);
void AddRemaining(bool rolls = true, float seconds = 0.6F);
void Withhold(std::int64_t coins);  // after re-entry: subtracts wins that will be shown again
void Restore(std::int64_t coins);   // after re-entry: adds the part of a bonus that the player has already seen

}  // namespace TurnTotal
