#pragma once
// Coins of a hold-and-spin that act once when they land: a koi has drawn its prize, a dragon doubles all coins, a tiger
// gathers what all of them are worth. Then they are coins like the others.

#include <array>
#include <cstdint>
#include <map>

#include "rules/cells.h"

// The prizes that a koi shows before it stops at its own, and that one. It goes on from the one drawn last, and begins
// anew when its own lies before that.
std::vector<int> KoiDraws(int symbol, int last);

class ActingCoins {
 public:
  enum Kind { Plain, Koi, Dragon, Tiger };
  struct Coin {
    int kind = Plain;
    int tenths = 0;               // of a bet
    int jackpot = -1, times = 1;  // or a jackpot, so many times
    std::int64_t gathered = 0;    // by a tiger
    bool hasActed = false;
  };
  // 10015 is a plain coin of 1.5 bets, 20015 a koi's, 30015 a dragon's; 40000 is a tiger. 112 is MINI twice, 211 a
  // koi's.
  static Coin Read(int symbol);

  ActingCoins() = default;
  ActingCoins(std::int64_t bet, std::array<std::int64_t, 4> jackpots) : bet_(bet), jackpots_(jackpots) {}

  std::vector<Cell> Land(const Grid& board);  // takes over the new ones, and tells which will act, in their order
  void Act(Cell at);
  std::int64_t Worth(Cell at) const { return Worth(coins_.at(at)); }
  const std::map<Cell, Coin>& All() const { return coins_; }
  int SymbolOf(Cell at) const;  // as it is by now

 private:
  std::int64_t Worth(const Coin& coin) const;
  std::int64_t bet_ = 0;
  std::array<std::int64_t, 4> jackpots_{};
  std::map<Cell, Coin> coins_;
};
