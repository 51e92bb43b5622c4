#pragma once
// The turn's win in the bottom bar. A machine adds it in parts, but never more than the server's total.

#include <cstdint>

namespace TurnTotal {

std::int64_t Outstanding();  // the part of the turn's win that the bar doesn't show yet
// Adds a coin, a jackpot or a bonus to the turn's win, without a sound.
void AddPart(std::int64_t coins, bool rolls = true, float seconds = 0.6F);
// Adds the win of paylines, with a sound. `fadesMusic`: lowers the music meanwhile.
void JoinSmallWin(std::int64_t coins, float seconds, bool fadesMusic = true);
void AddRemaining(bool rolls = true, float seconds = 0.6F);
void Withhold(std::int64_t coins);  // after re-entry: subtracts wins that will be shown again
void Restore(std::int64_t coins);   // after re-entry: adds wins that were already shown

}  // namespace TurnTotal
