#pragma once
// A small slot of three reels and one row, as classic machines have them.

#include <span>

// The wins of a small slot. TenthsOf tells their worth. Three wilds win a jackpot, which depends on their kind.
enum class SmallWin { None, AnyBar, Bar1, Bar2, Bar3, Any7, Blue7, Red7, Wild1, Wild2, Wild3, Wild4, AnyWild };

SmallWin SmallWinOf(std::span<const int> symbols);
constexpr bool IsJackpot(SmallWin win) { return win >= SmallWin::Wild1; }
int TenthsOf(SmallWin win);                                     // worth in tenths of the bet; 0 for a jackpot
constexpr int JackpotOf(SmallWin win) { return int(win) - 3; }  // the jackpot's index in the server's list
