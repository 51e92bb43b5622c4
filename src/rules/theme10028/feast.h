#pragma once
// Rules that the harvest machine and its server share. The machine has two boards: reels 0 to 4 are the upper one,
// reels 5 to 9 the lower one.

#include <array>
#include <span>

#include "rules/tall_symbols.h"

namespace Feast {

constexpr int kReels = 5, kRows = 4, kBoards = 2;
// A turkey is as tall as a board. Its parts are the symbols 1 to 4, from the top.
constexpr int kParts = 4;
constexpr int kWild = 1001, kBasket = 2001, kBlueBasket = 2002, kBell = 2999, kCoin = 3000, kRedCoin = 4000;
constexpr int kFirstJackpot = 21, kJackpots = 4;
constexpr int kSpinsToWild = 10, kCoinsForRespin = 6, kBasketsForFreeGames = 3;

constexpr bool IsPart(int symbol) { return symbol >= 1 && symbol <= kParts; }
constexpr bool IsBasket(int symbol) { return symbol == kBasket || symbol == kBlueBasket; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol < kFirstJackpot + kJackpots; }
constexpr bool IsCoin(int symbol) { return symbol >= kCoin || IsJackpot(symbol); }

struct Coin {
  int tenths = 0;    // worth in tenths of the bet
  int jackpot = -1;  // index of the jackpot that the coin wins instead; -1: none
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);

// ---- On the reels ----

struct Copy {
  Cell from, to;
  int symbol = 0;
  // `lands` is false if a basket is in the cell `to`. Then the coin isn't copied.
  bool lands = true;
};
// Returns the copies of all red coins: each goes to the same cell of the other board.
std::vector<Copy> CopiesOf(const Grid& reels);
Grid WithCopies(Grid reels);
int CoinsOn(const Grid& reels, int board);
int BasketsOn(const Grid& reels, int board);

inline std::vector<TallPart> TurkeysOn(const Grid& reels) { return TallPartsOn(reels, 1, kParts); }

// ---- The respin ----

// Which boards play the respins: one alone, one that opens the other, or both from the start.
enum Kind { UpperAlone = 1, LowerAlone, UpperFirst, LowerFirst, Together };
constexpr bool PlaysFirst(int kind, int board) {
  return kind == Together ||
         (board == 0 ? kind == UpperAlone || kind == UpperFirst : kind == LowerAlone || kind == LowerFirst);
}
constexpr bool IsPaid(int kind, int board) { return kind != (board == 0 ? LowerAlone : UpperAlone); }

// For each board: its symbols before the respins, then after each of its respins.
using Courses = std::array<std::vector<Grid>, kBoards>;
struct BoardState {
  int step = 0;         // index of the board's current symbols in `Courses`
  int left = 0;         // number of respins left; each new coin resets it to 3
  bool isOpen = false;  // the board takes part in the respins
  bool turned = false;  // the board's cells have spun in the last respin
};
using State = std::array<BoardState, kBoards>;
State StateAt(int kind, const Courses& courses, int respins);
bool HasNextRespin(const Courses& courses, const State& state);

}  // namespace Feast
