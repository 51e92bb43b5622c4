#pragma once
// Coins of a hold-and-spin that act when they land:
// - a koi shows several prizes, and wins the last one
// - a dragon doubles all coins
// - a tiger gathers the worth of all coins

#include <array>
#include <cstdint>
#include <map>

#include "rules/cells.h"

// A koi's coin shows prizes one after the other, and wins the last one. Returns these prizes.
// - `symbol`: the prize that the coin wins
// - `last`: the previous koi's prize; the list begins with it, unless `symbol` is a lower prize
std::vector<int> KoiDraws(int symbol, int last);

class ActingCoins {
 public:
  enum Kind { Plain, Koi, Dragon, Tiger };
  struct Coin {
    int kind = Plain;
    int tenths = 0;  // worth in tenths of the bet
    // The coin wins this jackpot `times` times; -1: no jackpot.
    int jackpot = -1, times = 1;
    std::int64_t gathered = 0;  // for a tiger's coin: the worth of all coins that it has gathered
    bool hasActed = false;
  };
  // Reads a coin's number. The first digit is the kind: 1 plain, 2 koi, 3 dragon, 4 tiger.
  // - five digits: coins, e.g. 20015: kind 2, 15 tenths of the bet
  // - three digits: a jackpot, e.g. 131: kind 1, jackpot 3, won once
  static Coin Read(int symbol);

  ActingCoins() = default;
  ActingCoins(std::int64_t bet, std::array<std::int64_t, 4> jackpots) : bet_(bet), jackpots_(jackpots) {}

  // adds the new coins; returns those that aren't plain, in the order for Act()
  std::vector<Cell> Land(const Grid& board);
  void Act(Cell at);
  std::int64_t Worth(Cell at) const { return Worth(coins_.at(at)); }
  const std::map<Cell, Coin>& All() const { return coins_; }
  // Returns the symbol for the coin's current worth, e.g. after a dragon has doubled it.
  int SymbolOf(Cell at) const;

 private:
  std::int64_t Worth(const Coin& coin) const;
  std::int64_t bet_ = 0;
  std::array<std::int64_t, 4> jackpots_{};
  std::map<Cell, Coin> coins_;
};
