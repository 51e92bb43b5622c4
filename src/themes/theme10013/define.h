#pragma once
// Winning symbols break, and the symbols that fall into their places can win again. Five wins in one spin win free
// games.

namespace Theme10013 {

constexpr const char* kMachine = "10013";
constexpr int kWild = 1001, kWildTimes = 1000;  // symbol 1005 is a wild that multiplies by 5
constexpr int kFirstSymbol = 1, kLastSymbol = 9;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 1001, 1002, 1003, 1005, 1010};

enum FreeKind { TimesWilds = 1, WildReels, LargeSymbol };  // numbered as in the server's messages

}  // namespace Theme10013
