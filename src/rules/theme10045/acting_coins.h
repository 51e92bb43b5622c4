#pragma once
// Coins of a hold-and-spin that act once when they land: a koi draws its prize, a dragon doubles all coins, a tiger
// gathers the worth of all. Afterwards, they are normal coins.

#include <array>
#include <cstdint>
#include <map>

#include "rules/cells.h"

// The prizes that a koi shows in turn, up to the one that it wins. It starts with the prize that was drawn last, or
// with the first prize if the one that it wins comes before that.
std::vector<int> KoiDraws(int symbol, int last);

class ActingCoins {
 public:
  enum Kind { Plain, Koi, Dragon, Tiger };
  struct Coin {
    int kind = Plain;
    int tenths = 0;               // worth in tenths of the bet
    int jackpot = -1, times = 1;  // the jackpot that the coin wins instead, and how many times; -1: none
    std::int64_t gathered = 0;    // worth gathered by a tiger
    bool hasActed = false;
  };
  // 10015 is a plain coin of 1.5 bets, 20015 a koi's, 30015 a dragon's; 40000 is a tiger. 112 is MINI twice, 211 a
  // koi's MINI.
  static Coin Read(int symbol);

  ActingCoins() = default;
  ActingCoins(std::int64_t bet, std::array<std::int64_t, 4> jackpots) : bet_(bet), jackpots_(jackpots) {}

  std::vector<Cell> Land(const Grid& board);  // adds the new coins; returns those that will act, in order
  void Act(Cell at);
  std::int64_t Worth(Cell at) const { return Worth(coins_.at(at)); }
  const std::map<Cell, Coin>& All() const { return coins_; }
  int SymbolOf(Cell at) const;  // the coin's number, with its present worth

 private:
  std::int64_t Worth(const Coin& coin) const;
  std::int64_t bet_ = 0;
  std::array<std::int64_t, 4> jackpots_{};
  std::map<Cell, Coin> coins_;
};
