#pragma once
// What a machine of the stand-in gateway gives its players, by its rules alone.

#include "gateway/play/slot_machine.h"

struct MachineOdds {
  // What is wanted of each, in parts of a hundred.
  static constexpr double kLeastBack = 88, kMostBack = 98, kMostEmpty = 3;

  struct Share {
    std::int64_t times = 0, coins = 0;
    std::int64_t collected = 0, small = 0;  // so often, and so often for less than two bets
  };
  std::int64_t bet = 0;
  int spins = 0, wins = 0;
  std::map<std::string, Share> shares;                        // of all that is paid
  std::map<std::int32_t, Share> jackpots;                     // among the above
  std::int64_t freeGames = 0, freeSpins = 0, emptyGames = 0;  // empty: they ended with nothing
  double atTable = 0;                                         // coins, by the game of the whole table; beside the above
  double squares = 0;                                         // of what each turn paid, in bets

  double PaysBack() const;  // so much of the stakes
  double AtTable() const;   // and so much more by the game of the whole table
  double Error() const;     // so far from the truth that may be, in two of three cases
  double EmptyGames() const;
};

// As many spins, with all that they bring.
MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins);
// Free games that a feature has won him, at a machine that has no other spins.
MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games);
