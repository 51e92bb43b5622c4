#pragma once
// A hold-and-spin with three genies. An active genie acts each time that one of its symbols lands:
// - Left: sets coins on fire, which then gain worth with every spin
// - Middle: opens three more rows, and brings jackpot symbols
// - Right: doubles coins

#include <array>
#include <optional>

#include "base/numbers.h"
#include "rules/cells.h"

namespace Genies {

constexpr int kReels = 5, kRows = 6, kLowRows = 3, kSpins = 3;
enum Genie { Left, Middle, Right, kGenies };
constexpr int kFirstCall = 2001, kFirstJackpot = 21, kJackpots = 5, kGrand = 4, kNoCoin = 3000, kMostCoin = 10'000'000;

// True if this genie is active. `type`: the server's code for the set of active genies.
bool TakesPart(int type, Genie genie);
int TypeOf(const std::array<bool, kGenies>& genies);
inline int FirstRow(int type) { return TakesPart(type, Middle) ? 0 : kRows - kLowRows; }  // rows above are closed

// These functions find out what a symbol is: a coin, a symbol that calls a genie, or a jackpot.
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

// A coin whose worth a genie has doubled, `times` times.
struct Doubling {
  Cell at;
  int times = 0;
};
struct Step {
  Grid board;
  int type = 0, next = 0;  // code for the set of active genies: `type` in this step, `next` after it
  std::vector<Doubling> doublings;
  // cells of the coins that catch fire in this step; such coins gain worth with every later spin
  std::vector<Cell> lit;

  Grid Landing() const;  // the board as it lands, before coins are doubled and jackpots are revealed
  bool IsFull() const;   // true: coins cover the whole board, which wins the largest jackpot
};
// Returns the steps of the whole bonus, read from the server's lists. The first step is the empty board.
std::vector<Step> StepsOf(const std::vector<Grid>& boards, const std::vector<int>& types,
                          const std::vector<std::vector<Doubling>>& doublings, const std::vector<Cell>& lit);
int SpinsLeft(const std::vector<Step>& steps, int shown);

// Counts the jackpots' symbols. Three of a kind win the jackpot.
class Tracks {
 public:
  bool Add(int jackpot);  // returns true for the third symbol, which wins the jackpot
  int Lit(int jackpot) const { return lit_.at(std::size_t(jackpot)); }
  void Paid(int jackpot);

  static constexpr int kNeeded = 3;

 private:
  std::array<int, kJackpots> lit_{};
};
// Returns the jackpots that this step of the bonus wins. `tracks`: how many symbols of each jackpot have landed so far.
std::vector<int> JackpotsOf(const Step& step, Tracks& tracks);

}  // namespace Genies
