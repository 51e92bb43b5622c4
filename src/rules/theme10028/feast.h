#pragma once
// What the harvest machine and its server must agree about. Two boards stand one above the other, their reels counted
// through: 0 to 4 above, 5 to 9 below. Coins leave frames, whose cells turn wild later; red ones fly to the same cell
// of the other board. Six coins on a board begin a respin, which a bell brings to the other board.

#include <array>
#include <span>

#include "rules/tall_symbols.h"

namespace Feast {

constexpr int kReels = 5, kRows = 4, kBoards = 2;  // of each board
constexpr int kParts = 4;                          // of a turkey as tall as a board: the symbols 1 to 4, from the top
constexpr int kWild = 1001, kBasket = 2001, kBlueBasket = 2002, kBell = 2999, kCoin = 3000, kRedCoin = 4000;
constexpr int kFirstJackpot = 21, kJackpots = 4;
constexpr int kSpinsToWild = 10, kToBegin = 6, kForFree = 3;

constexpr bool IsPart(int symbol) { return symbol >= 1 && symbol <= kParts; }
constexpr bool IsBasket(int symbol) { return symbol == kBasket || symbol == kBlueBasket; }
constexpr bool IsJackpot(int symbol) { return symbol >= kFirstJackpot && symbol < kFirstJackpot + kJackpots; }
constexpr bool IsCoin(int symbol) { return symbol >= kCoin || IsJackpot(symbol); }

struct Coin {
  int tenths = 0;    // of the bet
  int jackpot = -1;  // or the server's number of it
  bool operator==(const Coin&) const = default;
};
Coin CoinOf(int symbol);

// ---- On the reels ----

struct Copy {
  Cell from, to;
  int symbol = 0;
  bool lands = true;  // a basket that brings free games stays where it is
};
std::vector<Copy> CopiesOf(const Grid& reels);  // none where there is only one board
Grid WithCopies(Grid reels);
int CoinsOn(const Grid& reels, int board);
int BasketsOn(const Grid& reels, int board);

inline std::vector<TallPart> TurkeysOn(const Grid& reels) { return TallPartsOn(reels, 1, kParts); }

// ---- The respin ----

// Which boards play it: one alone, one that opens the other, or both from the start.
enum Kind { UpperAlone = 1, LowerAlone, UpperFirst, LowerFirst, Together };
constexpr bool PlaysFirst(int kind, int board) {
  return kind == Together ||
         (board == 0 ? kind == UpperAlone || kind == UpperFirst : kind == LowerAlone || kind == LowerFirst);
}
constexpr bool IsPaid(int kind, int board) { return kind != (board == 0 ? LowerAlone : UpperAlone); }

// Each board's list begins with what stands there before the respin, and has one more for each that it takes part in.
using Courses = std::array<std::vector<Grid>, kBoards>;
struct Half {
  int step = 0;         // in its list
  int left = 0;         // respins; a new coin brings back all three
  bool isOpen = false;  // it plays, or has played
  bool turned = false;  // in the last respin
};
using State = std::array<Half, kBoards>;
State StateAt(int kind, const Courses& courses, int respins);
bool GoesOn(const Courses& courses, const State& state);  // there is a respin in which something turns

}  // namespace Feast
