#pragma once
// The features of this machine:
// - A wild that covers the middle reel multiplies the coins on the board.
// - Three mooncakes, the scatter symbols, turn the wheel.
// - Six coins win a respin, in which full columns pay.

#include "slot/machine/coin_symbols.h"

namespace Theme10025 {

constexpr const char* kMachine = "10025";
constexpr int kFirstWild = 1001, kTallWild = 1003, kScatter = 2001, kMoreSpins = 2011, kCoin = 3000;
constexpr int kSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8};
constexpr int kReels = 5, kRows = 3, kMiddle = 2;
constexpr int kLastJackpot = 24;  // the wheel's highest jackpot; greater numbers are free games and respins

enum Boards { BaseBoard, FreeBoard, RespinBoard, UpperBoard, LowerBoard };  // the super respin uses the last two

constexpr bool IsWild(int symbol) { return symbol >= kFirstWild && symbol <= kTallWild; }
CoinWorth WorthOf(int symbol, std::int64_t bet);

}  // namespace Theme10025
