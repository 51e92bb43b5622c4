#pragma once
// The turn's win as the bottom bar shows it. The server's sums decide what it comes to: what a machine shows in parts
// joins in parts, in whatever order, and never more than was won. After a return all that he had seen is in there.

#include <cstdint>

namespace TurnTotal {

std::int64_t Outstanding();  // won by the last answer, and not shown yet
// Adds a coin, a jackpot or a bonus; at most what is outstanding. The bar rolls it up in so many seconds, silently.
void Join(std::int64_t coins, bool rolls = true, float seconds = 0.6F);
// Adds what winning lines have brought. The bar is heard counting it up.
void JoinSmallWin(std::int64_t coins, float seconds);
void JoinRest(bool rolls = true, float seconds = 0.6F);
void Withhold(std::int64_t coins);  // after a return: what he has yet to open
void Restore(std::int64_t coins);   // or what he had won of a bonus that goes on

}  // namespace TurnTotal
