#pragma once
// A hold-and-spin with three genies. Coins stay where they land. An active genie acts each time that one of its symbols
// lands:
//  Left: sets coins on fire; they gain worth with every later spin.
//  Middle: opens three more rows, and brings jackpot symbols. Three equal ones win the jackpot.
//  Right: doubles coins.
// Further genies can become active during the bonus.

#include <array>
#include <optional>

#include "base/numbers.h"
#include "rules/cells.h"

namespace Genies {

constexpr int kReels = 5, kRows = 6, kLowRows = 3, kSpins = 3;
enum Genie { Left, Middle, Right, kGenies };
constexpr int kFirstCall = 2001, kFirstJackpot = 21, kJackpots = 5, kGrand = 4, kNoCoin = 3000, kMostCoin = 10'000'000;

// `type`: the server's code for the set of active genies.
bool TakesPart(int type, Genie genie);
int TypeOf(const std::array<bool, kGenies>& genies);
inline int FirstRow(int type) { return TakesPart(type, Middle) ? 0 : kRows - kLowRows; }  // rows above are closed

// The symbol in a cell: a coin, with its worth in tenths of the bet, a symbol that calls a genie, or a jackpot.
constexpr bool IsCoin(int symbol) { return symbol > kNoCoin && symbol < kMostCoin; }
constexpr int CallOf(int symbol) {
  return symbol >= kFirstCall && symbol < kFirstCall + kGenies ? symbol - kFirstCall : -1;
}
constexpr int JackpotOf(int symbol) {
  return symbol >= kFirstJackpot && symbol < kFirstJackpot + kJackpots ? symbol - kFirstJackpot : -1;
}
constexpr std::int64_t Worth(int symbol, std::int64_t bet) {
  return IsCoin(symbol) ? BoundedMul(bet, symbol - kNoCoin) / 10 : 0;
}
constexpr int Doubled(int symbol, int times) { return kNoCoin + (symbol - kNoCoin) * (1 << times); }

// A coin that the right genie has doubled, once or more (`times`). The server's boards have its worth after this.
struct Doubling {
  Cell at;
  int times = 0;
};
struct Step {
  Grid board;
  int type = 0, next = 0;  // codes of the active genies, see TakesPart: in this step, and after it
  std::vector<Doubling> doublings;
  // the cells of coins that catch fire in this step, in the order in which this is shown
  std::vector<Cell> lit;

  Grid Landing() const;  // the board as it lands: no coins are doubled, jackpots are hidden
  bool IsFull() const;   // true: coins cover the whole board, which wins the largest jackpot
};
// Returns the steps of the whole bonus, read from the server's lists. The first step is the empty board. Lists that are
// too short end the bonus early, or leave out effects.
std::vector<Step> StepsOf(const std::vector<Grid>& boards, const std::vector<int>& types,
                          const std::vector<std::vector<Doubling>>& doublings, const std::vector<Cell>& lit);
int SpinsLeft(const std::vector<Step>& steps, int shown);

// Counts the jackpots' symbols: three of a kind win the jackpot, and its count starts again. The largest jackpot can
// only be won once in a bonus, so its count stays.
class Tracks {
 public:
  bool Add(int jackpot);  // returns true for the third symbol, which wins the jackpot
  int Lit(int jackpot) const { return lit_.at(std::size_t(jackpot)); }
  void Paid(int jackpot);

  static constexpr int kNeeded = 3;

 private:
  std::array<int, kJackpots> lit_{};
};
// All jackpots that a step wins, in order.
std::vector<int> JackpotsOf(const Step& step, Tracks& tracks);

}  // namespace Genies
