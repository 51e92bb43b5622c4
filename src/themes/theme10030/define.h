#pragma once
// A classic machine. Three or more rapid symbols win coins or a jackpot. Each bonus symbol opens a small slot machine.

namespace Theme10030 {

constexpr int kWild = 1001, kScatter = 2001, kFirstBonus = 3000, kLastBonus = 3004, kRapid = 4001, kWildRapid = 4002;
constexpr int kFirstSmallWild = 1002, kLastSmallWild = 1005;
constexpr int kFirstSmallSymbol = 11;  // symbols 11 to 15 are only in small slot machines
constexpr int kLastPlain = 15;         // symbols 1 to 15 are the ordinary ones
constexpr int kLamps = 9, kJackpots = 5;
// number of different amounts of coins that a small slot machine can pay, besides its jackpots
constexpr int kSmallPays = 7;

constexpr bool IsScatter(int symbol) { return symbol == kScatter; }
constexpr bool IsBonus(int symbol) { return symbol >= kFirstBonus && symbol <= kLastBonus; }
constexpr bool IsTrigger(int symbol) { return IsScatter(symbol) || IsBonus(symbol); }
constexpr bool IsRapid(int symbol) { return symbol == kRapid || symbol == kWildRapid; }

enum Board { BaseBoard, FreeBoard, SmallBoard };

}  // namespace Theme10030
