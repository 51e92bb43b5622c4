#pragma once
// Coins of a hold-and-spin that act once when they land: a koi draws its prize, a dragon doubles all coins, a tiger
// gathers the worth of all. Afterwards, they are normal coins.

#include <array>
#include <cstdint>
#include <map>

#include "rules/cells.h"

// Returns the prizes that a koi's coin shows one after the other, until it stops at the prize that it wins. They come
// from a fixed list. `symbol`: the coin with its prize, which is shown last. `last`: the previous koi's prize, which is
// shown first. If it comes after the new prize in the list, the list's first prize is shown first.
std::vector<int> KoiDraws(int symbol, int last);

class ActingCoins {
 public:
  enum Kind { Plain, Koi, Dragon, Tiger };
  struct Coin {
    int kind = Plain;
    int tenths = 0;  // worth in tenths of the bet
    // The coin wins this jackpot `times` times, and `tenths` doesn't count; -1: no jackpot.
    int jackpot = -1, times = 1;
    std::int64_t gathered = 0;  // for a tiger's coin: the sum of the coins that were on the board when it landed
    bool hasActed = false;
  };
  // Reads a coin's number. Coins with a value have five digits: the kind (1 plain, 2 koi, 3 dragon, 4 tiger), then
  // tenths of the bet. So 20015 is a koi's coin of 1.5 bets. Coins with a jackpot have three digits: the kind, the
  // jackpot (1 MINI to 4 GRAND), and how many times it is won. So 112 is a plain coin with MINI twice.
  static Coin Read(int symbol);

  ActingCoins() = default;
  ActingCoins(std::int64_t bet, std::array<std::int64_t, 4> jackpots) : bet_(bet), jackpots_(jackpots) {}

  std::vector<Cell> Land(const Grid& board);  // adds the new coins; returns those that will act, in order
  void Act(Cell at);
  std::int64_t Worth(Cell at) const { return Worth(coins_.at(at)); }
  const std::map<Cell, Coin>& All() const { return coins_; }
  // Returns the coin's number as in `Read`, with the value that it has now, e.g. after a dragon has doubled it.
  int SymbolOf(Cell at) const;

 private:
  std::int64_t Worth(const Coin& coin) const;
  std::int64_t bet_ = 0;
  std::array<std::int64_t, 4> jackpots_{};
  std::map<Cell, Coin> coins_;
};
