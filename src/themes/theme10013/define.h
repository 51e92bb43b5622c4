#pragma once
// All ways. Winning symbols break, and the symbols that fall into their places may win again. Five such steps win free
// games of one of three kinds.

namespace Theme10013 {

constexpr const char* kMachine = "10013";
constexpr int kWild = 1001, kWildTimes = 1000;  // 1005: a wild that multiplies by 5
constexpr int kFirstSymbol = 1, kLastSymbol = 9;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 1001, 1002, 1003, 1005, 1010};

enum FreeKind { TimesWilds = 1, WildReels, LargeSymbol };  // the server's numbers

}  // namespace Theme10013
