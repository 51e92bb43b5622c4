#pragma once
// A hold-and-spin with three genies. Coins stay where they land. Who takes part acts after each spin: the left genie
// sets coins on fire, and those grow with every later spin; the right one doubles coins; the middle one opens three
// more rows, and of the jackpots that come then each third of a kind wins. Others may join them on the way.

#include <array>
#include <optional>

#include "base/numbers.h"
#include "rules/cells.h"

namespace Genies {

constexpr int kReels = 5, kRows = 6, kLowRows = 3, kSpins = 3;
enum Genie { Left, Middle, Right, kGenies };
constexpr int kFirstCall = 2001, kFirstJackpot = 21, kJackpots = 5, kGrand = 4, kNoCoin = 3000, kMostCoin = 10'000'000;

// Who takes part is one number.
bool TakesPart(int type, Genie who);
int TypeOf(const std::array<bool, kGenies>& who);
inline int FirstRow(int type) { return TakesPart(type, Middle) ? 0 : kRows - kLowRows; }  // those above are closed

// What stands in a cell: a coin by its tenths of the bet, a call for a genie, a jackpot.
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

// A spin's board, as the server says it: coins are doubled already.
struct Doubling {
  Cell at;
  int times = 0;
};
struct Step {
  Grid board;
  int type = 0, next = 0;  // who takes part while it lands, and from then on
  std::vector<Doubling> doublings;
  std::vector<Cell> lit;  // by the left genie's calls, in the order of their cells

  Grid Landing() const;  // before the right genie has acted, and with no jackpot to be seen
  bool IsFull() const;   // nothing can land any more: that wins the largest jackpot
};
// The first step is the empty board. Lists that end early end the bonus, or leave out what they lack.
std::vector<Step> StepsOf(const std::vector<Grid>& boards, const std::vector<int>& types,
                          const std::vector<std::vector<Doubling>>& doublings, const std::vector<Cell>& lit);
int SpinsLeft(const std::vector<Step>& steps, int shown);

// Of each kind three are needed. The largest jackpot is won here once at most.
class Tracks {
 public:
  bool Add(int jackpot);  // true: that was the third
  int Lit(int jackpot) const { return lit_.at(std::size_t(jackpot)); }
  void Paid(int jackpot);

  static constexpr int kNeeded = 3;

 private:
  std::array<int, kJackpots> lit_{};
};
// All that a step wins, in order.
std::vector<int> JackpotsOf(const Step& step, Tracks& tracks);

}  // namespace Genies
