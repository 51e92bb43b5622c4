#pragma once
// Measures what a machine of the stand-in gateway pays back.

#include "gateway/play/slot_machine.h"

struct MachineOdds {
  // Limits for all machines, in percent, bets and spins.
  static constexpr double kLeastBack = 88, kMostBack = 98, kMostSmall = 5;
  static constexpr std::int64_t kFewBets = 4, kGoodBets = 5;
  static constexpr int kMostEmpty = 7, kMostDull = 86, kMostPlain = 300, kMostApart = 200, kJackpotsApart = 400'000;

  struct Share {
    std::int64_t times = 0, coins = 0;
    std::int64_t begun = 0;                 // begun by the base game's reels
    std::int64_t collected = 0, small = 0;  // how often it was collected; and with a small win
  };
  std::int64_t bet = 0;
  int spins = 0, wins = 0;
  int longestEmpty = 0;                    // longest series of spins that brought nothing
  int longestDull = 0;                     // longest series of spins with neither a feature nor a good win
  int longestPlain = 0;                    // longest series of spins without a feature
  std::map<std::string, Share> shares;     // all that was paid, by its source
  std::map<std::int32_t, Share> jackpots;  // by ID; also part of the shares
  std::set<std::int32_t> closed, missing;  // jackpots that were paid though they aren't open; that never came
  std::int64_t freeSpins = 0;
  double atTable = 0;  // coins from the table-wide game; not part of the shares
  double squares = 0;  // sum of the squares of each turn's win, in bets

  double PaysBack() const;  // in percent of the stakes
  double AtTable() const;   // the same for the table-wide game
  double Error() const;     // standard error, in percent

  // Describes what is beyond the limits. `errors`: number of standard errors that may be chance.
  std::vector<std::string> Faults(double errors) const;
};

// Plays this number of spins, with all their features.
MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins);
// The same with players who come for the first time, and stay for 40 spins each.
MachineOdds OddsOfVisits(const SlotMachine& machine, std::int64_t bet, int spins);
// Plays free games at a machine that is a prize.
MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games);
